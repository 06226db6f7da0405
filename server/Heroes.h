#pragma once

#include "proto/hero.pb.h"
#include "server/Player.h"

struct Bonus {
  int attack = 0, defence = 0, magic = 0, troops = 0;
};
Bonus bonusOfStars(const Player& player);  // lit in the heavenly book; for every hero

// What a hero of the player can do now: level, equipment and the lit stars together.
msg::HeroInfoResMsg valuesOf(const Player& player, const Hero& hero);

// The lead skills among which the player's own figure may choose.
std::vector<int> leadSkills(const Player& player);
