#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "proto/Messages.h"
#include "server/Player.h"

class Connection;
class World;

// What counts of a player only while he is connected.
struct Presence {
  // Where he hears of all that happens, from his request to enter until he leaves or his connection ends. On
  // his way from one to the next he is in both.
  enum class Room { Boss, Tournament, Road };

  std::vector<GuideTask> tasksTold;           // as he knows them
  std::map<int, std::string> activitiesTold;  // likewise
  int64_t dayTold = 0;                        // likewise
  std::set<int64_t> friendsHere;              // likewise
  std::map<int64_t, bool> fellowsTold;        // of his league, and whether each is here; likewise
  int64_t hoursTold = 0;                      // when he was told of the day's events
  std::set<Room> rooms;
  int mine = 0;              // whose holes he looks at, by level; 0 none
  bool hasReported = false;  // the end of a fight, and hears what it brings

  bool operator==(const Presence&) const = default;
};

// One player, with whom something is done. He hears of it when he is connected.
class Session : public Presence {
 public:
  Session(Player& player, World& world, Connection* connection = nullptr)
      : player(player), world(world), connection_(connection) {}

  Player& player;
  World& world;

  void send(const Message& message);
  void tell(int told, const std::vector<int>& params = {}, const std::vector<std::string>& texts = {});
  void refuse(
      int refusal = 0);  // Refusal::…; 0 says nothing to the player, but no button waits for an answer
  void leave();
  bool isHeard() const { return connection_; }  // else nobody needs to be told anything
  bool speaksThrough(const Connection* line) const { return line == connection_; }

  // Does something for the player. What he is told of it waits until it is on disk. False: it has failed.
  bool act(const char* what, const std::function<void()>& deed);
  void sendKept();  // what has waited long enough

 private:
  Connection* connection_;
};
