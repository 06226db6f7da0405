#pragma once

#include "proto/hero.pb.h"
#include "proto/home.pb.h"
#include "server/Session.h"
#include "server/battle/HeroValues.h"

struct CorpsInfo;

HeroValues bonusOfStars(const Player& player);  // lit in the heavenly book; for every hero
HeroValues bonusOfTraining(const Hero& hero);   // and of the traits of his stars
HeroValues bonusOfAdviser(const Player& player);
HeroValues bonusOfLines(const Player& player, int heroId);           // of special training
HeroValues bonusOfMagicWeapon(const Item& item, int corps);          // of whoever wears it
HeroValues bonusOfTalisman(const Player& player, const Item& item);  // with its gems
double warSoul(const Player& player, int id);                        // what a WarSoul::… adds to every hero

bool isHere(const Player& player, int heroId);
bool hasWon(const Player& player, int heroId);  // whether he is still here or was dismissed

// Where there is no room, he waits to be called back. News are a ChatText::…, which tells of a famous one.
void join(Session& session, const Hero& hero, int news = 0);

// What a hero of the player can do now: level, equipment and everything that he has learnt.
HeroValues valuesOf(const Player& player, const Hero& hero);
HeroValues valuesOf(const CorpsInfo* troops);  // those that they have of themselves
msg::HeroInfoResMsg heroTold(const Player& player, const Hero& hero);
msg::CommanderResMsg adviserTold(const Player& player);

// The lead skills among which the player's own figure may choose.
std::vector<int> leadSkills(const Player& player);
