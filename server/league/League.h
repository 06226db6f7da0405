#pragma once

#include <map>
#include <string>
#include <vector>

#include "proto/League.h"
#include "server/Announce.h"

// What the members of a league share. Who belongs to one says so himself: Player::allegiance.

namespace Post {
enum { Member, Deputy, Leader };
}

// Texts of the log: bund_code… with the words in its holes.
namespace LeagueNews {
enum {
  Founded = 1,
  Joined = 2,
  Left = 3,
  Expelled = 4,  // by whom
  Appointed = 5,
  LeadsNow = 6,
  Donated = 7,  // what
  BoreFruit = 8,
  Rose = 9,  // to which level
};
}

struct LeagueNote {
  int64_t time = 0;  // server clock in ms, as all times here
  int news = 0;      // LeagueNews::…
  std::string name;  // whose deed it was, if anybody's
  std::vector<std::string> words;
  bool operator==(const LeagueNote&) const = default;
};

struct Donation {
  int64_t player = 0;
  int tier = 0;  // 1 to 3
  bool operator==(const Donation&) const = default;
};

// Somebody, and when he came or will come.
struct Visit {
  int64_t player = 0, time = 0;
  bool operator==(const Visit&) const = default;
};

struct League {
  int number = 0;
  std::string name, notice, introduction;
  int banner = 1;  // to 6
  int level = 1, exp = 0;
  int needsRank = 0, needsLevel = 0;  // whoever wants to join: up to this arena rank; 0 asks for nothing
  bool takesAnybody = false;          // who has them, without asking
  std::vector<int64_t> officers;      // the leader, then his deputies
  std::vector<Visit> applicants;
  std::vector<int64_t> turnedDown;  // today
  std::vector<Donation> donations;  // today, the latest first
  std::vector<int64_t> watering;    // who has since the tree last bore fruit
  std::vector<Visit> called;        // lords who will
  int64_t nextLord = 0;             // when one applies, if a player leads it
  std::vector<LeagueNote> log;      // the latest first
  bool operator==(const League&) const = default;
};

struct Leagues {
  std::map<int, League> all;  // by number: those of the lords have their rows'
  int last = 100;             // number of one that a player has founded
  int64_t day = 0;            // when the lists of today began
  bool haveLords = false;
  bool operator==(const Leagues&) const = default;

  void leaveOutUnknown(const World& world);
};
const Leagues& leagues(const World& world);

constexpr size_t MOST_MEMBERS = 30;

// All of them are told at once.
constexpr size_t MOST_LEAGUES = 200, MOST_APPLICANTS = 50;

const Player& leaderOf(const World& world, const League& league);
const League* leagueOf(const World& world, const Player& player);          // null: he is in none
std::vector<int64_t> membersOf(const World& world, const League& league);  // officers first
std::vector<const League*> leaguesByRank(const World& world);              // the best first
int postOf(const League& league, int64_t player);                          // Post::…
bool isFull(const World& world, const League& league);
bool isWelcome(const World& world, const League& league, const Player& who);  // he may apply today
std::string conditionOf(const League& league);                                // that, as players are told

// ---- Within a deed

Leagues& changeLeagues(World& world);

void note(League& league, int news, const std::string& name, const std::vector<std::string>& words = {});
void announce(World& world, const League& league, int text, const std::vector<Piece>& pieces);
void gainExperience(World& world, League& league, int exp);
void contribute(Player& member, int contribution);

// What players and lords do. All members who are here hear of it.
void apply(Session& player, League& league);
void takeIn(Session& player, League& league);
void turnDown(Session& player, League& league);
void part(Session& member, League& league);              // which ends with its last one
void donate(Session& member, League& league, int tier);  // without its price
void water(Session& member, League& league, bool byImmortal);
void callToWater(Session& member, League& league);

// What others have decided about a player. Whoever is here is told of it at once.
void writeIfAway(Session& player, const std::string& title, const std::string& words);

// New data, and then a confirmation of that LeagueAction::…, so that open screens follow.
void tellMembers(World& world, const League& league, int action);
std::vector<Session*> officersHere(const World& world, const League& league);
void tellOfficers(World& world, const League& league);  // of who wants to join
void confirm(Session& session, int action);
void refuseLeague(Session& session, int refusal);  // LeagueRefusal::…, which he reads wherever he is
