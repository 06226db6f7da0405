#pragma once

#include <algorithm>

#include "game/item/BaseItemInfo.h"

// Weapons and armour are known by their level alone: it is their item id.
struct BaseEquipInfo : BaseItemInfo {
  int level = column("level");
  std::string levelName = column("levelName");
  int itemLevel = column("itemLevel");  // where its kind begins: the row whose icon is shown
  int equipQuality = column("equipQuality");
  int magic = column("magic");
  int hp = column("hp");
  int coinConsume = column("coinConsume");  // to come here from the level below
  int stoneConsume = column("stoneConsume");
  int sellPrice = column("sellPrice");
};

// The highest level that can be reached: null when the table is empty.
template <class EquipInfo>
const EquipInfo* getMaxEquipLevel() {
  const auto& levels = table<EquipInfo>();
  const auto highest = std::max_element(
      levels.begin(), levels.end(), [](const EquipInfo& a, const EquipInfo& b) { return a.level < b.level; });
  return highest == levels.end() ? nullptr : &*highest;
}
