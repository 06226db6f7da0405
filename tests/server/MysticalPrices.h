#pragma once

#include "game/economy/MysticalStoreItemInfo.h"

// As the store itself sells them.
inline double coinsForGold() {
  double coins = 0;
  for (const MysticalStoreItemInfo& goods : table<MysticalStoreItemInfo>())
    if (goods.name == "钱币") coins = 1.0 * goods.number / goods.ybCost;
  return coins;
}

// In coins, for one piece.
inline double unitPrice(const MysticalStoreItemInfo& goods) {
  return (goods.coinCost + goods.ybCost * coinsForGold()) / goods.number;
}
