#pragma once

#include <string>
#include <vector>

#include "game/item/GemstoneInfo.h"
#include "game/item/ItemProperty.h"
#include "proto/Gems.h"

std::string getGemstonePropertyName(int property);  // empty for none of these
std::string valueOf(const ItemProperty& gain);      // of a gem or a talisman: "40", "0.8%"
std::string holeName(int hole);                     // of a talisman, from 1: its trigram

// What the server has worked out of a gem, or the tables of one on sale.
struct GemstoneVo {
  static constexpr int FULL_LEVEL = FULL_GEM_LEVEL;

  int signalId = 0;  // 0 for one on sale
  int itemId = 0;    // a GemstoneInfo; only of one on sale
  int level = 0;
  int exp = 0;                           // within the level
  std::vector<ItemProperty> properties;  // the main one first
  int maxTrainValue = 0;                 // what full training adds to it
  int scrap = 0;                         // fragments and essence from taking it apart
  int digest = 0;

  const GemstoneInfo* gemstoneInfo() const;
  int totalExp() const;  // of all levels so far
};

GemstoneVo getGemstoneVo(int itemId, int level, int exp = 0);

// That taking the player's own apart brings without gold, or one on sale.
int ownFragments(const GemstoneVo& gem);
