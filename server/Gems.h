#pragma once

#include "game/item/GemProperties.h"
#include "server/Session.h"

// What taking something apart yields.
struct Materials {
  int fragments = 0, essence = 0;
};

// A talisman without its gems, by its quality.
inline Materials materialsOfTalisman(int quality) { return {quality * 20, quality * 2}; }

// Of a gem as it is now.
Materials materialsOf(const Item& gem);
std::string effectOf(const Item& gem);

std::vector<const Item*> gemsIn(const Player& player, int talisman);  // by its id
