#pragma once

#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "engine/platform/Time.h"
#include "server/Happenings.h"
#include "server/Lords.h"
#include "tests/engine/Folder.h"

// A world without a server, whose clock stands until it is moved.
class OwnWorld : public testing::Test {
 protected:
  OwnWorld() {
    readFilesFrom({PROJECT_ROOT "/assets", PROJECT_ROOT "/build/art"});
    driveWallClock([this] { return now; }, std::chrono::minutes(0));
  }
  ~OwnWorld() override { driveWallClock(nullptr); }

  void settleLords(int count) {
    int64_t number = 1001;
    for (Player& lord : lords(count)) {
      lord.id = number++;
      world->settle(std::move(lord));
    }
  }

  int64_t now = 1'799'971'200'000;  // midnight
  const Folder folder;
  const Settings settings{.folder = folder};
  std::unique_ptr<World> world = std::make_unique<World>(settings);  // on no disk
};
