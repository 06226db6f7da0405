#pragma once

#include "game/item/ItemSpot.h"

// What comes of a talisman or gem that the player lets go somewhere. He is asked before anything is lost; the
// boxes go with their owner, where it was let go.

int holesOf(const ItemVo& talisman);             // that take gems, 0 to 8
bool hasRoomFor(int heroId, const ItemVo& gem);  // its hole in his talisman is free

void wear(const Owner& owner, const LiftedItem& lifted, int heroId);
void embed(const Owner& owner, const LiftedItem& lifted, int heroId);  // in the talisman that he wears
void removeGem(const Owner& owner, int gem);                           // from its hole into the bag
void takeApart(const Owner& owner, const LiftedItem& lifted);
