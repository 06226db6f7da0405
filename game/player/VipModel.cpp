#include "game/player/VipModel.h"

#include "game/player/ConsumeInfo.h"
#include "game/player/UserModel.h"

int VipModel::getVipFunc(int func) const {
  const auto count = used.find(func);
  return count == used.end() ? 0 : count->second;
}

int VipModel::usesLeft(int func, int VipInfo::*most) const {
  const VipInfo* info = table<VipInfo>().find(user().vipLevel);
  return (info ? info->*most : 0) - getVipFunc(func);
}

bool VipModel::isHasTips(int func) const {
  const auto tip = funcTipMap.find(func);
  return tip == funcTipMap.end() || tip->second == 0;
}

std::optional<int> VipModel::calcGoldCoin(int func, int uses) const {
  return priceOf(tiersOf(func), getVipFunc(func), uses);
}
