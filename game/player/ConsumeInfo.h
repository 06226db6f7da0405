#pragma once

#include <algorithm>
#include <optional>

#include "game/core/Bounded.h"
#include "game/core/Table.h"

// One price tier of a function that is paid with gold. Today's uses, counted from 0, cost `consume` while
// they are below `region`; uses beyond the last tier cost what that one says. A first tier with region 0
// is a flat price.
struct ConsumeInfo : Row {
  static constexpr auto TABLE = "consume";
  int id = column("id");
  int featureId = column("featureId");
  int region = column("region");
  int consume = column("consume");
};

// What so many uses more cost after those that there were; nothing when they are not for sale.
inline std::optional<int> priceOf(std::vector<ConsumeInfo> tiers, int used, int uses) {
  if (tiers.empty()) return {};
  std::ranges::sort(tiers, {}, &ConsumeInfo::region);
  if (tiers.front().region == 0) return tiers.front().consume * uses;
  int price = 0;
  for (int use = used; use < Bounded(used) + uses; ++use) {
    const auto tier = std::ranges::find_if(tiers, [use](const ConsumeInfo& t) { return t.region > use; });
    price += tier == tiers.end() ? tiers.back().consume : tier->consume;
  }
  return price;
}

inline std::vector<ConsumeInfo> tiersOf(int func) {
  std::vector<ConsumeInfo> tiers;
  for (const ConsumeInfo& tier : table<ConsumeInfo>())
    if (tier.featureId == func) tiers.push_back(tier);
  return tiers;
}
