#pragma once

#include <map>
#include <utility>
#include <vector>

#include "proto/contest.pb.h"
#include "server/World.h"

// Three times a day whoever has signed up fights in a group where everybody meets everybody else, once in
// each round. How it goes on is in answers/TournamentCourse.cpp, what players ask for in
// answers/Tournament.cpp.

inline constexpr int TOURNAMENT_GROUP = 26, TOURNAMENT_ROUNDS = TOURNAMENT_GROUP - 1;
inline constexpr int64_t BETWEEN_ROUNDS = 50'000;  // ms, as long as before the first one
inline constexpr int64_t TOURNAMENT_LASTS =
    TOURNAMENT_ROUNDS * BETWEEN_ROUNDS;  // from the end of the sign-up

struct Contestant {
  int64_t player = 0;
  int wins = 0, losses = 0;
  int streak = 0, longest = 0;  // of wins
  int ended = 0;                // streaks of others
  int place = 0, before = 0;    // now, and a round ago
  bool operator==(const Contestant&) const = default;
};
using Contestants = std::vector<Contestant>;

namespace TournamentStage {
enum { Over, SignUp, LastCall, Rounds };
}

// The one that is on, or the last one until there is a sign-up again.
struct Tournament {
  int64_t opened = 0;  // its sign-up; server clock in ms
  int stage = TournamentStage::Over;
  std::map<int64_t, int> cheers;  // for each player who has signed up
  std::vector<Contestants> groups;
  int round = 0;  // the last one that was fought
  bool operator==(const Tournament&) const = default;

  bool takesSignUps() const { return stage == TournamentStage::SignUp || stage == TournamentStage::LastCall; }
  const Contestants* groupOf(int64_t player) const;  // null: he is in none
  int64_t begins() const;                            // which ends the sign-up
  int64_t nextRound() const;                         // when it begins
};

const Tournament& tournament(const World& world);
Tournament& changeTournament(World& world);  // within a deed

// Who meets whom, by their places in the group.
std::vector<std::pair<size_t, size_t>> pairsOf(const Contestants& group, int round);

struct Prize {
  int kind = 0;  // AwardKind::…
  int amount = 0;
  const char* name = "";
  std::string text() const { return std::to_string(amount) + name; }
};
std::vector<Prize> prizesOf(const Contestant& one);  // for his place, wins, streak, and those that he ended

// What the players in the tournament's room are told.
msg::MyTournamentResMsg ownTournament(const World& world, int64_t player);
msg::TournamentOrderResMsg pairingOf(const World& world,
                                     const Contestants& group);  // empty: no sign-ups any more
msg::TournamentRankResMsg standingsOf(const World& world, const Contestants& group);
msg::TournamentAwardResMsg resultOf(const Contestant& one);
