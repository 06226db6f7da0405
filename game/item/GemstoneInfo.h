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
