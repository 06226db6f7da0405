#pragma once

#include <functional>

#include "server/Session.h"

// What quests of the day ask for: rows of the table of their actions.
namespace DailyAction {
enum {
  TakeSalary = 1,
  ShakeMoneyTree = 2,
  Harvest = 3,
  StudyWithAdviser = 4,
  Dig = 5,
  TrainSouls = 6,
  FightForMerit = 7,
  FightInArena = 8,
  Train = 9,
  Donate = 10,
  Water = 11,
  SignIn = 12,
  SendFlowers = 13,
  ExplorePalace = 14,
  ForgeSoul = 15,
  HuntForTreasure = 16,
  FightBoss = 17,
  Escort = 18,
  JoinTournament = 19,
};
}

void countDailyAction(Session& session, int action);
void sendQuestAwards(Session& session);  // of the day before, which he has earned and not taken

// Whoever has come so far that there is nothing left to do counts as having done it, every day. The file that
// counts the action says who that is:
//   const NothingLeftToDo studied{DailyAction::StudyWithAdviser, [](Player& player) { return … }};
struct NothingLeftToDo {
  NothingLeftToDo(int action, std::function<bool(Player&)> test);
};
