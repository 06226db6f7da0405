#pragma once

#include "proto/hero.pb.h"
#include "server/Session.h"

struct Bonus {
  int attack = 0, defence = 0, magic = 0, troops = 0;

  Bonus& operator+=(const Bonus& other) {
    attack += other.attack;
    defence += other.defence;
    magic += other.magic;
    troops += other.troops;
    return *this;
  }
};
Bonus bonusOfStars(const Player& player);  // lit in the heavenly book; for every hero
Bonus bonusOfTraining(const Hero& hero);
Bonus bonusOfLines(const Player& player, int heroId);  // of special training
Bonus bonusOfMagicWeapon(const Item& item);
Bonus bonusOfTalisman(const Player& player, const Item& item);  // with its gems
double warSoul(const Player& player, int id);                   // what a WarSoul::… adds to every hero

bool isHere(const Player& player, int heroId);
void join(Session& session, const Hero& hero);

// What a hero of the player can do now: level, equipment and everything that he has learnt.
msg::HeroInfoResMsg valuesOf(const Player& player, const Hero& hero);

// The lead skills among which the player's own figure may choose.
std::vector<int> leadSkills(const Player& player);
