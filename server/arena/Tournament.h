#pragma once

#include <map>
#include <utility>
#include <vector>

#include "proto/contest.pb.h"
#include "server/World.h"

// Three times a day whoever has signed up fights in a group where everybody meets everybody else, once in
// each round. What players ask for is in server/arena/Tournament.cpp, how it goes on in
// server/arena/TournamentCourse.cpp, and who meets whom in server/arena/TournamentGroups.cpp.

inline constexpr int TOURNAMENT_GROUP = 26, TOURNAMENT_ROUNDS = TOURNAMENT_GROUP - 1;
inline constexpr int64_t BETWEEN_ROUNDS = 50'000;  // ms; as long as before the first one
inline constexpr int64_t TOURNAMENT_LASTS = TOURNAMENT_ROUNDS * BETWEEN_ROUNDS;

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
  int64_t begins = 0;  // when the sign-up ends; server clock in ms
  int stage = TournamentStage::Over;
  std::map<int64_t, int> cheers;  // for each player who has signed up
  std::vector<Contestants> groups;
  int round = 0;  // the last one that was fought
  bool operator==(const Tournament&) const = default;

  bool takesSignUps() const { return stage == TournamentStage::SignUp || stage == TournamentStage::LastCall; }
  int64_t nextRound() const { return begins + (round + 1) * BETWEEN_ROUNDS; }
  const Contestants* groupOf(int64_t player) const;  // null: he is in none
  void leaveOutUnknown(const World& world);
};

const Tournament& tournament(const World& world);
Tournament& changeTournament(World& world);  // within a deed

std::vector<Contestants> drawGroups(const World& world, const Tournament& tournament);

// Who meets whom in a round, by their places in the group.
std::vector<std::pair<size_t, size_t>> pairsOf(const Contestants& group, int round);

struct Prize {
  int kind = 0;  // AwardKind::…
  int amount = 0;
  const char* name = "";
  std::string text() const { return std::to_string(amount) + name; }
};
std::vector<Prize> prizesOf(const Contestant& one);  // for his place, wins, streak, and those that he ended

// What players hear in its room. A pairing of nobody tells that nobody can sign up any more.
msg::MyTournamentResMsg ownTournament(const World& world, int64_t player);
msg::TournamentOrderResMsg pairingOf(const World& world, const Contestants& group);
msg::TournamentRankResMsg standingsOf(const World& world, const Contestants& group);
msg::TournamentAwardResMsg resultOf(const Contestant& one);
