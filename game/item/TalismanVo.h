#pragma once

#include <string_view>
#include <vector>

#include "game/item/ItemProperty.h"
#include "game/item/TalismanInfo.h"

// What the gems of a talisman give together.
struct TalismanBonus : ItemProperty {
  bool isActive = false;
  int purple = 0, orange = 0, blue = 0;  // gems that it needs
};

// What the server has worked out of a talisman.
struct TalismanVo {
  int signalId = 0;  // 0 for one on sale
  int itemId = 0;    // a TalismanInfo; only of one on sale
  std::vector<TalismanBonus> bonuses;
  std::vector<ItemProperty> gemstoneProperties;
  int gemstoneCount = 0;
  int scrap = 0;  // fragments and essence from taking it apart
  int digest = 0;

  const TalismanInfo* talismanInfo() const;
};

// "property,value,0 when inactive,condition;" … The condition's digits count purple, orange and blue gems. It
// can be missing.
std::vector<TalismanBonus> readBonuses(std::string_view text);
