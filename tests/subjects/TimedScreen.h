#pragma once

#include "engine/platform/Time.h"
#include "tests/subjects/PlayedScreen.h"

// Somebody who plays at a time that the test decides, by this device's clock and by the server's.
class TimedScreen : public PlayedScreen {
 protected:
  explicit TimedScreen(int64_t start) : now(start) {}
  void SetUp() override {
    PlayedScreen::SetUp();
    driveWallClock([this] { return now; }, std::chrono::minutes(0));
    setServerTime(now);
  }
  void TearDown() override {
    PlayedScreen::TearDown();
    driveWallClock({});
  }

  void pass(milliseconds time) {
    for (; time > 0ms; time -= 100ms) {
      now += 100;
      stage.pass(100ms);
    }
  }

  int64_t now;  // ms
};
