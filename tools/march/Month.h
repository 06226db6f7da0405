#pragma once

#include "tools/march/Resident.h"

// Thirty days with all that the game has, among the lords of a server: what each room brings, and how long it
// keeps a player. Whoever changes prices or awards sees here what it means.

// A part of his day. He goes there at these hours, or as soon as he is done with what came before.
struct Pastime {
  std::string name;
  std::vector<std::chrono::minutes> hours;
  std::function<void(Resident&)> play;  // does nothing where it isn't open yet
};

std::vector<Pastime> pastimesWithOthers();
std::vector<Pastime> pastimesAlone();
std::vector<Pastime> pastimesInGames();
std::vector<Pastime> pastimesOfGifts();

struct Evening {
  int level = 0, power = 0, map = 0;
  Purse purse;                             // that is left
  std::map<std::string, Takings> takings;  // of the day, by pastime
};

struct Life {
  int days = 30;
  int neighbours = 400;
  int level = 1;  // at which he begins
  uint32_t luck = 1;
};

std::vector<Evening> live(const Life& life);

std::map<std::string, Takings> together(const std::vector<Evening>& evenings);  // by pastime
