#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "server/Ledger.h"
#include "server/Player.h"
#include "server/Reports.h"
#include "server/Settings.h"

class Connection;
class Session;

// All players, those who are here and those who are not.
class World {
 public:
  World(const Settings& settings, std::function<void(Ledger::Task)> post);  // as a Ledger's

  Player& player(int64_t id);  // a new one has no role yet
  Player* named(std::string_view name);
  Player* known(int64_t id);  // null: nobody has this number
  std::vector<const Player*> everybody() const;

  const Settings& settings;
  const Reports reports;
  std::map<int64_t, Session*> here;
  std::vector<Session*> everybodyHere() const;  // a copy, since whoever cannot be told something leaves

  // What one player does may change others. All of it gets to the disk together, and whoever is told of it
  // hears it then.
  bool isActing = false;
  std::vector<Connection*> told;

  // Brings him to the disk as he is now. The group of the ledger with which he gets there, if he is not yet.
  uint64_t keep(const Player& player);
  Ledger ledger;

 private:
  std::map<int64_t, Player> players_;
};
