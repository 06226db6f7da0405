#pragma once

#include "game/item/ItemVo.h"

// What a hero wears best of all that lies in the bags, of one kind; null when he can wear none.
const ItemVo* getBestBagItem(int itemType, int heroId);

bool hasSomethingToWear(int heroId);  // for a place where he has nothing yet
bool isSomebodyUnarmed();             // of those who fight, while such a thing lies there
