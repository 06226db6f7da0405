#pragma once

#include "game/ui/PictureTip.h"

// Who a hero is, also one whom the player has not won yet.
struct TipHeroIcon : PictureTip {
  explicit TipHeroIcon(int heroId);
};
