#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/World.h"

// The battle of the leagues, every evening at eight. It is decided as soon as it begins, with the line-ups of
// that moment; members hear of each round when its time has come.

struct LeagueDuel {
  struct Side {
    int64_t player = 0;
    double before = 1, after = 0;  // what he has of all his soldiers
    bool operator==(const Side&) const = default;
  };
  Side first, second;
  int64_t winner = 0;
  int wins = 0;    // of his, one after the other
  int report = 0;  // of its replay; 0: nobody keeps one
  bool operator==(const LeagueDuel&) const = default;
};

struct LeaguePairing {
  int round = 0;              // from 1 on
  int first = 0, second = 0;  // leagues; without a second the first one has a bye
  int winner = 0;             // the other one is out
  std::vector<LeagueDuel> duels;
  bool operator==(const LeaguePairing&) const = default;
};

struct LeagueHost {
  std::string league;             // its name that evening
  std::vector<int64_t> fighters;  // who has signed up, the weakest first
  bool operator==(const LeagueHost&) const = default;
};

struct LeagueEvening {
  int64_t began = 0;                // server clock in ms
  std::map<int, LeagueHost> hosts;  // by the number of the league
  std::vector<LeaguePairing> pairings;
  int rounds = 0, told = 0;
  int64_t called = 0;  // when members were called to the next one
  bool operator==(const LeagueEvening&) const = default;

  void leaveOutUnknown(const World& world);
};

// Within a deed: fights a whole evening, for which nobody is signed up any more. No rounds: it takes two
// leagues.
LeagueEvening fightLeagueBattle(World& world);
