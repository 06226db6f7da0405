#pragma once

#include "game/item/GemProperties.h"

// What a level of a grade of gems needs, gives and gives back.
struct GemstoneGrowInfo : Row {
  static constexpr auto TABLE = "jewelgrow";
  int id = column("id");
  int lv = column("lv");  // 1 to 10
  int quality = column("quality");
  int exp = column("exp");  // to the next level
  int piece = column("piece");
  int essence = column("essence");
  GemProperties properties = part<GemProperties>();
};

inline const GemstoneGrowInfo* getGemstoneGrow(int level, int quality) {
  for (const GemstoneGrowInfo& info : table<GemstoneGrowInfo>())
    if (info.lv == level && info.quality == quality) return &info;
  return nullptr;
}
