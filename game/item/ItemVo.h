#pragma once

#include <cstdint>

#include "game/item/BaseItemInfo.h"

// One thing that the player owns, wherever it lies.
struct ItemVo {
  int signalId = 0;     // its own number; -1 an empty cell
  int containerId = 0;  // Bag::…, the hero who wears it, or the signalId of the talisman that it is set in
  int containerIndex = 0;  // cell, slot or hole
  int itemType = 0;        // ItemType::…
  int itemId = 0;          // row of its kind's table; weapons and armour: their level
  int count = 0;
  int source = 0;  // how it was gained, 0 untold

  // Heroes and things are numbered apart: one can be called as the other, and the kind tells which is meant.
  bool isSet() const;  // a gem, in a talisman
  bool isWornBy(int heroId) const { return containerId == heroId && !isSet(); }

  const BaseItemInfo* baseItemInfo() const;  // null: its table does not know it
  int quality() const;
  uint32_t color() const;  // of its name
};

std::string iconPackOf(int itemType);  // where its pictures are
