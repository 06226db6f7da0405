#pragma once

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
