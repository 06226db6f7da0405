/*
 * Maps a building number to its name text and to the icon and picture of what it makes.
 */
#include "game/city/Yield.h"

#include "game/core/Language.h"
#include "proto/Buildings.h"

// The text ids start three above the building numbers, so building 2 is named by "home_5".
std::string nameOf(int building) { return lang("home_" + std::to_string(3 + building)); }

Yield yieldOf(int building) {
  switch (building) {
    case Building::Coin:
      return {Icon::Coin, "Icon_Coin.png"};
    case Building::Anima:
      return {Icon::Anima, "Icon_Anima.png"};
    case Building::Merit:
      return {Icon::MinStone, "Icon_MinStone.png"};
    case Building::BookFragments:
      return {Icon::BingShuCanJuan, "Icon_BingShuCanJuan.png"};
    case Building::StrengthenStones:
      return {Icon::StrengthenStone, "Icon_StrengThenStone.png"};
  }
  // Any other building gives Icon::None and an empty picture, so callers can tell that there is
  // nothing to show.
  return {};
}
