/*
 * Brings logins, gains, costs and morale into the player's data, and emits events and refreshes
 * badges once the data has changed. updateData is the way in for gains: it adds currencies and
 * items, then leaves experience to gainExp, which either adds it or passes a higher level on to
 * levelUp. These two share levelUp_ and taken_, by which gains taken out of order are neither lost
 * nor counted twice.
 */
#include "game/player/UserModel.h"

#include <algorithm>

#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/net/ChannelReport.h"
#include "game/net/GameSocket.h"
#include "game/player/Currencies.h"
#include "game/player/LvAndExpInfo.h"
#include "game/ui/Badges.h"
#include "proto/Ask.h"

namespace {

void refreshBadgesOf(const AwardInfo& award) {
  if (award.hoe) refreshBadge(QUARRY);
  if (award.prestige) refreshBadge(REPUTATION);
  if (award.prestigeLevel) refreshBadge(REPUTATION);
  if (award.battleSoul) refreshBadge(BOOK);
  if (award.peach) refreshBadge(ARMY_ADVISER);
  if (award.heroSoul || !award.heroItems.empty()) refreshBadge(HERO_UP_STAR);
}

}  // namespace

UserModel::UserModel() {
  on<TimeUpdate>([this](auto&) { askForMorale(); });
}

void UserModel::loginOk() {
  ++logins;
  emit(UserLoginDataOk{});
  if (logins > 1) emit(UserBaseDataChange{});  // screens may be open
}

void UserModel::updateData(const AwardInfo& award) {
  // Each row pairs an amount in UserVo with its gain in AwardInfo, so a new currency needs a row
  // and no line here. Costs are negative gains.
  for (const CurrencyRow& currency : CURRENCIES) userVo.*currency.amount += award.*currency.gain;
  userVo.anima = std::min(userVo.anima, UserVo::MAX_ANIMA);
  for (const auto& [id, gain] : award.heroItems) {
    int& count = countOf(userVo.heroItems, id);
    count = Bounded(count) + gain;
  }
  userVo.prestigeLevel = std::max(userVo.prestigeLevel, award.prestigeLevel);  // rewards may be taken late
  gainExp(award);
  // A cost of 30 comes as -30 and is told as 30.
  if (award.goldCoin < 0) emit(GoldSpent{Bounded(0) - award.goldCoin});

  refreshBadgesOf(award);
  emit(UserBaseDataChange{});
  if (award.generalSoulBlue || award.generalSoulPurple || award.generalSoulOrange)
    emit(GainHeroSoulSuccess{});
}

// The player takes shown gains in any order. What a level-up tells counts all that came before it.
void UserModel::gainExp(const AwardInfo& award) {
  if (award.currentLv > userVo.level) return levelUp(award);
  const bool wasCounted = award.number && award.number < levelUp_;
  // What a level-up told includes the gains numbered below it, and experience from a lower level
  // is past. Without a number only the level can rule a gain out.
  if (wasCounted || (award.currentLv && award.currentLv < userVo.level)) return;
  userVo.exp += award.exp;
  if (award.number) taken_[award.number] = award.exp;
}

void UserModel::levelUp(const AwardInfo& award) {
  userVo.level = award.currentLv;
  if (const LvAndExpInfo* info = table<LvAndExpInfo>().find(userVo.level)) userVo.maxExp = info->exp;
  levelUp_ = award.number;
  // Say level-up 7 tells 100, and gain 8 with 20 was taken before it. Entries up to 7 are dropped,
  // as the 100 includes them; 8 stays, and the experience becomes 120.
  taken_.erase(taken_.begin(), taken_.upper_bound(levelUp_));
  userVo.exp = award.currentExp;
  for (const auto& [number, exp] : taken_) userVo.exp += exp;
  userVo.exp = std::min(userVo.exp, userVo.maxExp);
  open(LEVEL_UP);
  emit(UserChangeLevel{});
  reportPlayer({userVo.serverId, userVo.level, userVo.name, userVo.sex});
}

void UserModel::updateMorale(int morale, int max, int64_t recoverTime) {
  if (morale != -1) userVo.morale = morale;
  if (max != -1) userVo.moraleMax = max;
  if (recoverTime != -1) userVo.moraleRecoverTime = recoverTime;
  emit(UpdateMorale{});
  refreshBadge(CHALLENGE);
}

void UserModel::askForMorale() const {
  const bool isDue = userVo.moraleRecoverTime && serverTime() >= userVo.moraleRecoverTime;
  // At full morale nothing is asked, even if the time has passed.
  if (isDue && userVo.morale < userVo.moraleMax) send(request(Ask::MoraleIsDue));
}
