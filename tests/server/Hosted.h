#pragma once

#include <fstream>
#include <sstream>

#include "game/campaign/StorylinePointInfo.h"
#include "tests/server/Guest.h"

// A server on free ports that lives as long as its test.
class Hosted : public testing::Test {
 protected:
  Hosted() {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
    open();
  }

  // On the same ports again, one of which a connection of another test may hold for a moment.
  void open() {
    server.reset();
    for (int tries = 50; !server; --tries) {
      try {
        server = std::make_unique<Server>(settings);
      } catch (const std::runtime_error&) {
        if (!tries || !settings.loginPort) throw;
        std::this_thread::sleep_for(100ms);
      }
    }
  }
  // A new player, with a role.
  static int64_t enter(Guest& guest, const std::string& account, const std::string& name) {
    const int64_t id = guest.arrive(account)->userid();
    takeRole(guest, name);
    return id;
  }
  static void takeRole(Guest& guest, const std::string& name) {
    msg::ChooseSexReqMsg role;
    role.set_name(name);
    role.set_sex("m");
    guest.send(role);
    EXPECT_EQ(guest.hear<msg::ChooseSexResMsg>()->issuc(), 1);
  }
  Guest guest() const { return Guest(server->settings()); }
  // The buttons of whoever has won the whole campaign.
  static json allFunctions() {
    json all;
    for (const StorylinePointInfo& point : table<StorylinePointInfo>())
      for (const int function : point.openFunctionId) all.push_back(function);
    return all;
  }

  // Of a running server, too, whose log is newer than its files.
  static std::string content(const std::filesystem::path& file) {
    const std::string name = file.parent_path().filename() / file.filename();
    const auto log = readWhole(file.parent_path().parent_path() / "unfinished.json").value_or("");
    const size_t last = log.rfind('"' + name + "\":");
    if (last != log.npos) {
      const size_t begin = log.find('{', log.rfind('\n', last) + 1);  // behind its check
      return nlohmann::json::parse(log.substr(begin, log.find('\n', last) - begin)).at(name).dump();
    }
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
  }

  Folder folder;
  Settings settings{.folder = folder, .loginPort = 0, .gamePort = 0};
  std::unique_ptr<Server> server;
};
