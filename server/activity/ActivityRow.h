#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "proto/Activities.h"
#include "server/Rewards.h"

// An activity as the server runs it: when it is open, what each of its steps asks for, and what that brings.
// Schedule, states, claims and letters follow from it. It registers itself, in its subject's file:
//   const RunsActivity levelGifts({.id = Activity::LevelGifts,
//                                  .name = "等级礼包",
//                                  .when = hisDays(1),
//                                  .steps = [](const Session& session) {
//                                    return stepsOf("20131004levelaward", session.player.level);
//                                  }});
struct ActivityStep {
  int number = 0;          // by which the player's record knows it; he can have it once
  std::vector<int> claim;  // what a claim names after the activity; less is enough to mean it
  bool isReached = false;
  Reward reward;
  int chain = 0;               // steps of one chain are handed out in the order of their numbers
  Purse price;                 // that a claim costs; two steps of one number are two ways to it
  bool comesByLetter = false;  // as soon as it is reached
};

// The server's clock in ms, from midnight to midnight.
struct Span {
  int64_t from = 0, until = 0;
};

struct ActivityRow {
  int id = 0;          // Activity::…
  std::string name;    // for letters
  std::string letter;  // what they say; empty: that he has won what they bring

  // None: it is always there, and has a place of its own outside the activity centre. An empty span: never.
  std::function<Span(const Session&)> when = nullptr;

  std::vector<ActivityStep> (*steps)(const Session&) = nullptr;
  std::vector<int> Today::*daily =
      nullptr;  // where those stand that he has taken, if they begin anew each day

  // OneActive.param, from the steps that he has taken. Else these as "1,2,", and those that he can take now.
  std::vector<std::string> (*state)(const Session&, const std::vector<int>& taken) = nullptr;
  bool ticks = false;  // the state changes each second, for the client too: it is told only with an award

  // What else happens when he has taken a step.
  void (*afterwards)(Session&, int step) = nullptr;
};

struct RunsActivity {
  explicit RunsActivity(ActivityRow row);
};

// A player's days are those on which he was here, from 1 on.
std::function<Span(const Session&)> hisDays(int first, int last = 30'000);

// The same days of every month.
std::function<Span(const Session&)> inMonth(int first, int last);

bool isOpen(const Session& session, int activity);

// What he does for an activity while it is open, such as gold that he spends. It begins anew with it.
void count(Session& session, int activity, int amount);  // less than 0 takes away
int counted(const Session& session, int activity);

// A row of the activities' table: numbers that it asks for, and the awards that it brings.
std::vector<int> activityValues(const std::string& row);
std::vector<int> activityCounts(const std::string& row);

// A step for each of its awards, reached by whoever has as much as stands beside it.
std::vector<ActivityStep> stepsOf(const std::string& row, int has);

std::string listed(const std::vector<int>& steps);  // "1,2,"
