#pragma once

#include "game/award/ItemShowVo.h"
#include "game/economy/StoreItemInfo.h"
#include "game/ui/ToolTip.h"

// Something on sale, in either store.
struct StoreItemVo : ItemShowVo {
  CostType costType = CostType::Coin;
  int cost = 0;
  TipMaker tip = {};
  std::vector<int> order = {};  // what the server is told that the player wants
};

std::unique_ptr<Node> makeIcon(const StoreItemVo& goods, float side);
