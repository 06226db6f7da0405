#pragma once

#include <filesystem>
#include <future>
#include <map>
#include <set>
#include <string_view>
#include <vector>

#include "server/Player.h"
#include "server/Reports.h"

class Session;

// All players, those who are here and those who are not.
class World {
 public:
  explicit World(std::filesystem::path folder);
  ~World();  // keeps what has changed

  Player& player(int64_t id);  // a new one has no role yet
  Player* named(std::string_view name);
  Player* known(int64_t id);  // null: nobody has this number
  std::vector<const Player*> everybody() const;

  const Reports reports;
  std::map<int64_t, Session*> here;
  std::vector<Session*> everybodyHere() const;  // a copy, since whoever cannot be told something leaves

  void changed(const Player& player) { changed_.insert(player.id); }
  void save();  // whoever has changed, while the game goes on

 private:
  std::map<int64_t, std::string> takeChanged();
  std::set<int64_t> write(const std::map<int64_t, std::string>& texts) const;  // those that failed

  std::filesystem::path folder_;
  std::map<int64_t, Player> players_;
  std::set<int64_t> changed_;
  std::future<std::set<int64_t>> writing_;
};
