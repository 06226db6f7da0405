#pragma once

#include "game/training/TrainingPointInfo.h"
#include "server/Session.h"

// Where the player stands on today's ladder: server/training/Training.cpp makes it,
// server/training/TrainingFights.cpp lets him climb.
struct TrainingStep {
  const TrainingPointInfo* point = nullptr;  // null: the ladder is passed
  int chapter = 0;                           // its row
  int place = 0;                             // among the points there that have to be won, from 0
  int level = 0;                             // of those who stand there
  int exp = 0;                               // that they bring
  bool isBoss = false;
};

TrainingStep nextStep(Player& player);
void passTheGone(Player& player);  // who stood where by now nobody does, and so are beaten

int trainingEnergy(Player& player);  // which comes with time
