#pragma once

#include "game/item/BaseItemInfo.h"
#include "game/item/GemProperties.h"

struct GemstoneInfo : BaseItemInfo {
  static constexpr auto TABLE = "jewel";
  int id = column("id");
  int quality = column("quality");
  int position = column("position");    // the hole that it fits, 1 to 8
  std::string color = column("color");  // "100" purple, "010" orange, "001" blue, or two of them
  int addition = column("addition");    // the bonus of a fully trained gem
  GemProperties properties = part<GemProperties>();
};

// The first gem of a colour, 1 to 3, for a hole: the store sells it. Null: there is none.
inline const GemstoneInfo* plainGem(int colour, int hole) {
  constexpr const char* COLOURS[] = {"100", "010", "001"};
  for (const GemstoneInfo& gem : table<GemstoneInfo>())
    if (colour >= 1 && colour <= 3 && gem.color == COLOURS[colour - 1] && gem.position == hole) return &gem;
  return nullptr;
}
