#pragma once

#include <map>
#include <memory>
#include <set>
#include <string_view>
#include <vector>

#include "server/Manners.h"
#include "server/Player.h"
#include "server/Session.h"
#include "server/Settings.h"
#include "server/SharedRecord.h"
#include "server/WriteAheadLog.h"
#include "server/battle/Reports.h"

class Connection;

// Everybody, players and lords, here or not, and what they share.
class World {
 public:
  explicit World(const Settings& settings,
                 std::function<void(WriteAheadLog::Task)> post = {});  // as a WriteAheadLog's

  // To look at. Null: there is nobody of that number or name.
  const Player* known(int64_t id) const;
  const Player* named(std::string_view name) const;
  std::vector<const Player*> everybody() const;  // who has a role
  int64_t highestNumber() const;                 // that anybody has, with a role or without
  bool isHere(const Player& player) const;       // a third of the lords is at any hour
  static int64_t cameAt(const Player& player);   // when he last did; server clock in ms
  int power(const Player& player) const;         // of his army; kept until he does something

  // To do something with, whoever he is. Who is not connected hears nothing of it.
  Session& session(int64_t id);
  std::vector<Session*> everybodyHere() const;  // a copy, since whoever cannot be told something leaves
  std::vector<Session*> everybodyIn(Session::Room room) const;

  // What one does may change others, and what they share. All of it gets to the disk together, and whoever is
  // told of it hears it then. A deed within another one is a part of it.
  // False: it has failed. Then nothing has changed, and nobody hears anything.
  bool act(const char* what, const std::function<void()>& deed);
  bool attempt(const char* what, const std::function<void()>& part);  // of a deed that goes on without it
  void change(const Player& player);     // the deed changes him; whoever gets his session needs not say so
  void writeDown(const Player& player);  // also when it does not: what counts by itself, as his time here
  template <class Thing>
  void willChange(Thing& thing);  // it is as before if the deed fails
  // A file of its own, such as a fight to be seen again, as a WriteAheadLog's; none if the deed fails.
  void keep(const std::string& file, WriteAheadLog::Text text);
  std::string content(const std::string& file) const;
  bool isHeardByOthers(const Session& who) const;  // what has been done so far

  Player& player(int64_t id);  // a new one has no role yet
  void settle(Player player);  // who has played elsewhere

  const Settings& settings;
  std::map<int64_t, Session*> here;
  std::map<int64_t, Manners> manners;  // of each player; nobody writes them down
  WriteAheadLog log;
  const Reports reports{*this};                                       // of the campaign
  const std::map<std::string, std::unique_ptr<SharedRecord>> shared;  // see server/Shared.h
  const std::vector<SharedRecord*> sharedByNumber;                    // the same, for whoever asks often

 private:
  friend class Connection;

  // Something as it was when the deed began.
  struct Before {
    virtual ~Before() = default;
    virtual void restore() = 0;
    virtual bool isSame() const = 0;
  };
  template <class Thing>
  struct BeforeOf;

  bool isChanged(const void* thing) const;

  std::map<int64_t, Player> players_;
  std::map<int64_t, Session> silent_;  // of those who are not connected, during a deed
  std::set<int64_t> changed_;          // or about to be
  std::set<int64_t> writtenDown_;
  mutable std::map<int64_t, int> powers_;
  std::map<const void*, std::unique_ptr<Before>> before_;          // what the deed has changed so far
  std::vector<std::pair<std::string, WriteAheadLog::Text>> kept_;  // by it, in this order
  bool isActing_ = false;
  std::vector<Connection*> told_;  // once for each message
};

template <class Thing>
struct World::BeforeOf : Before {
  explicit BeforeOf(Thing& thing) : thing(thing), former(thing) {}
  void restore() override { thing = std::move(former); }
  bool isSame() const override { return thing == former; }
  Thing& thing;
  Thing former;
};

template <class Thing>
void World::willChange(Thing& thing) {
  if (isActing_ && !before_.contains(&thing)) before_[&thing] = std::make_unique<BeforeOf<Thing>>(thing);
}
