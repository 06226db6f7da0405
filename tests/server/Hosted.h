#pragma once

#include "tests/server/Guest.h"

// A server on free ports that lives as long as its test.
class Hosted : public testing::Test {
 protected:
  Hosted() {
    readFilesFrom({PROJECT_ROOT "/assets"});
    open();
  }

  void open() {
    server.reset();
    server = std::make_unique<Server>(settings);
  }
  Guest guest() const { return Guest(server->settings()); }

  Folder folder;
  Settings settings{.folder = folder, .loginPort = 0, .gamePort = 0};
  std::unique_ptr<Server> server;
};
