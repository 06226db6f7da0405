#pragma once

#include "game/economy/MysticalStoreItemInfo.h"

// In coins, for one piece. What costs gold is reckoned as the store itself sells coins for gold.
inline double unitPrice(const MysticalStoreItemInfo& goods) {
  double coinsForGold = 0;
  for (const MysticalStoreItemInfo& other : table<MysticalStoreItemInfo>())
    if (other.name == "钱币") coinsForGold = 1.0 * other.number / other.ybCost;
  return (goods.coinCost + goods.ybCost * coinsForGold) / goods.number;
}
