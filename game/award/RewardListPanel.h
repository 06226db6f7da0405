#pragma once

#include "engine/controls/Scroller.h"
#include "game/award/ItemShowVo.h"

// What a panel brings. Lines "+500" and items stand in rows of their own.
class RewardListPanel : public Scroller {
 public:
  RewardListPanel(const std::vector<ItemShowVo>& items, Size area);
};

// It ends above the buttons that a panel's layout has in its place.
void listRewards(Node& panel, const std::vector<ItemShowVo>& items, Rect place);
