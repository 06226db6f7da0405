#include "game/player/VipModel.h"

#include <algorithm>

#include "game/core/Language.h"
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

bool VipModel::canRise(int VipInfo::*most) const {
  const VipInfo* info = table<VipInfo>().find(user().vipLevel);
  return !info || std::ranges::any_of(table<VipInfo>(), [=](const VipInfo& other) {
    return other.level > info->level && other.*most > info->*most;
  });
}

std::string VipModel::whyNoneLeft(const char* advice, int VipInfo::*most) const {
  return lang(canRise(most) ? advice : "vip_noneLeft");
}

bool VipModel::isHasTips(int func) const {
  const auto tip = funcTipMap.find(func);
  return tip == funcTipMap.end() || tip->second == 0;
}

std::optional<int> VipModel::calcGoldCoin(int func, int uses) const {
  return priceOf(tiersOf(func), getVipFunc(func), uses);
}
