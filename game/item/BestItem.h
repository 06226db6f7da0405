#pragma once

#include "game/item/ItemVo.h"

// What a hero wears best of all that lies in the bags, of one kind; null when he can wear none.
const ItemVo* getBestBagItem(int itemType, int heroId);

bool isUnarmed(int heroId);  // in part, while something that he can wear lies there
bool isSomebodyUnarmed();    // of those who fight
