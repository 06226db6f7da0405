#include "game/player/VipModel.h"

#include <algorithm>

int VipModel::getVipFunc(int func) const {
  const auto count = used.find(func);
  return count == used.end() ? 0 : count->second;
}

bool VipModel::isHasTips(int func) const {
  const auto tip = funcTipMap.find(func);
  return tip == funcTipMap.end() || tip->second == 0;
}

int VipModel::calcGoldCoin(int func, int uses) const {
  std::vector<ConsumeInfo> tiers;
  for (const ConsumeInfo& tier : table<ConsumeInfo>())
    if (tier.featureId == func) tiers.push_back(tier);
  return priceOf(std::move(tiers), getVipFunc(func), uses);
}

int priceOf(std::vector<ConsumeInfo> tiers, int used, int uses) {
  if (tiers.empty()) return 0;
  std::ranges::sort(tiers, {}, &ConsumeInfo::region);
  if (tiers.front().region == 0) return tiers.front().consume * uses;
  int price = 0;
  for (int use = used; use < used + uses; ++use) {
    const auto tier = std::ranges::find_if(tiers, [use](const ConsumeInfo& t) { return t.region > use; });
    price += tier == tiers.end() ? tiers.back().consume : tier->consume;
  }
  return price;
}
