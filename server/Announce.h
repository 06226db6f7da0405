#pragma once

#include <string>
#include <vector>

#include "server/World.h"

// What the game itself says in the chat, as soon as somebody has done what others should hear of:
//   announce(session.world, ChatText::Recruited, {session.player, Piece::hero(15)});

// The rows of its texts, in assets/tables/chat.tsv.
namespace ChatText {
enum {
  NewRole = 1,
  Recruited = 2,
  FoundHero = 3,
  RaisedStar = 4,
  Strengthened = 5,
  GotMagicWeapon = 6,
  GotThing = 7,
  LearntLeadSkill = 8,
  LearntFormation = 9,
  AdviserRose = 10,
  AdviserLearnt = 11,
  PassedChallenge = 12,
  FirstInArena = 13,
  CallToWater = 14,
  WonInArena = 15,
  JoinedLeague = 16,
  LeftLeague = 17,
  Appointed = 18,
  Donated = 19,
  LeagueRose = 20,
  FoundedLeague = 21,
  LeagueBattleNear = 22,
  LeagueBattleKills = 23,
  LastBlowAtBoss = 24,
  BossNear = 25,
  BossDriven = 26,
  CartRobbed = 27,
  EscortsBegin = 28,
  TookMine = 29,
  LostMine = 30,
  FoundTreasure = 31,
  OpenedChest = 32,
  ReachedFloor = 33,
  TournamentNear = 34,
  WonTournament = 35,
  SetGem = 36,
  GotTalisman = 37,
  ActivityBegins = 38,
  BecameMember = 39,
  ServiceNear = 40,
};
}

// What stands in the first hole of such a text, in the second … A player needs no word more than himself, and
// neither does a thing. Heroes and all the others go by the rows of their tables.
struct Piece {
  Piece(const Player& player);
  Piece(const Item& thing);

  static Piece text(const std::string& words, int quality = 0);  // in its colour; 0 is green
  static Piece number(int number) { return text(std::to_string(number)); }
  static Piece hero(int id);
  static Piece leadSkill(int id);
  static Piece formation(int id);
  static Piece adviser(int level);  // his title
  static Piece adviserSkill(int id);
  static Piece challenge(int map);

  // What readers tap to go there.
  static Piece battleReport(int64_t number);
  static Piece activity(int id);
  static Piece escort();
  static Piece leagueTree();
  static Piece membership();

  std::string json;

 private:
  Piece(int type, int64_t id);
};

// Whoever still watches the fight that it tells of reads it when he has seen how that ends.
void announce(World& world, int text, const std::vector<Piece>& pieces);

// Only to the members of one league, by their numbers.
void announce(World& world, int text, const std::vector<Piece>& pieces, const std::vector<int64_t>& league);

// A line for this player alone.
void notify(Session& session, const std::string& words);
void notify(Session& session, int text, const std::vector<Piece>& pieces);

// Likewise, and wherever he looks: it is about what he has just got, and would seem not to have.
void notifyAloud(Session& session, const std::string& words);
