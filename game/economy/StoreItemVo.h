#pragma once

#include "game/award/ItemShowVo.h"
#include "game/ui/ToolTip.h"

enum class CostType { Coin = 1, GoldCoin, Piece2 };  // StoreItemInfo::costType

// Something on sale, in either store.
struct StoreItemVo : ItemShowVo {
  CostType costType = CostType::Coin;
  int cost = 0;
  TipMaker tip = {};
  std::vector<int> order = {};  // what the server is told that the player wants
};

std::unique_ptr<Node> makeIcon(const StoreItemVo& goods, float side);
