#pragma once

#include "game/core/Table.h"

// One level of one of the three lines of special training.
struct HeroTrainProInfo : Row {
  static constexpr auto TABLE = "heroTrainPro";
  int index = column("index");
  int id = column("id");        // the line, 1 to 3
  int level = column("level");  // 1 to 50
  int cost = column("cost");    // martial souls
  int type = column("type");    // the property, named by the text "hero_train" + type
  double value = column("value");
  std::string des = column("des");  // shown instead of property and value
};

// Null: the line does not reach so far.
inline const HeroTrainProInfo* levelOfLine(int line, int level) {
  for (const HeroTrainProInfo& info : table<HeroTrainProInfo>())
    if (info.id == line && info.level == level) return &info;
  return nullptr;
}

// Gold makes up for martial souls that are missing.
constexpr int64_t goldForSouls(int64_t missing) { return (missing + 9) / 10; }
