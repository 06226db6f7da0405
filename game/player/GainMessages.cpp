#include <algorithm>

#include "engine/scene/Stage.h"
#include "game/award/RewardVo.h"
#include "game/battle/BattleResult.h"
#include "game/battle/FightModel.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Bounded.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/player/Currencies.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Badges.h"
#include "game/ui/SmallPanel.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/VipFunc.h"

namespace {

AwardInfo gainsOf(const msg::PropertiesResMsg& message) {
  AwardInfo gains;
  gains.number = ++model<UserModel>().gains;
  model<UserModel>().gainedAt = stage().steadyClock().now();
  gains.showType = message.type();
  gains.exp = message.exp();
  gains.prestigeLevel = upTo(MOST_LEVEL, message.prestigelevel());
  for (const CurrencyRow& currency : CURRENCIES) gains.*currency.gain = (message.*currency.change)();
  gains.heroItems = itemCounts(message.heroitems());
  gains.currentLv = upTo(MOST_LEVEL, message.level());
  gains.currentExp = message.currentexp();
  for (const msg::PropertiesItem& item : message.otheritems())
    gains.otherItems.push_back({item.id(), item.type(), item.count()});
  return gains;
}

// Whether it is shown at the end of the fight that he watches, or when he is back.
int placeOfAward() { return model<FightModel>().unanswered ? AwardShowType::Campaign : RewardPool::BATTLE; }

// It is his when he takes it: at the end of the fight that has brought it, or in a panel when he is back.
void show(const AwardInfo& gains, int place) {
  RewardPool& pool = model<RewardPool>();
  const bool isFight = model<FightModel>().isFight();
  switch (isFight ? gains.showType : AwardShowType::Panel) {
    case AwardShowType::Campaign:
    case AwardShowType::Merit:
    case AwardShowType::Challenge:
      return pool.keep(place, battleReward(gains));
    case AwardShowType::Training:
    case AwardShowType::GoldMine:
    case AwardShowType::Palace:
    case AwardShowType::BoardGame:
    case AwardShowType::WorldBoss:
      return pool.keep(gains.showType, battleReward(gains));
  }
  const Reward reward = ordinaryReward(gains);
  if (!reward->awardItemList.empty())
    return isFight ? pool.keep(AwardShowType::Campaign, reward) : open(REWARD, reward);
  model<UserModel>().updateData(gains);
  if (user().anima >= UserVo::MAX_ANIMA) openSmallPanel(lang("award_fullAnima"));  // there was nothing else
}

void take(const AwardInfo& gains) {
  switch (gains.showType) {
    case AwardShowType::None:
    case AwardShowType::Sign:
      return model<UserModel>().updateData(gains);
    case AwardShowType::LeagueWheel:
    case AwardShowType::TreasuryCards:
      if (!isOpen(gains.showType == AwardShowType::LeagueWheel ? BIG_DIAL : TREASURY_GAME))
        return model<UserModel>().updateData(gains);
      return model<RewardPool>().keep(gains.showType, battleReward(gains));
  }
  // When all that came along with it is known: the things that it names, or the fight.
  stage().steadyClock().after(model<UserModel>(), 0ms,
                              [gains, place = placeOfAward()] { show(gains, place); });
}

const Handles<msg::PropertiesResMsg> gains{[](const msg::PropertiesResMsg& message) {
  UserVo& user = model<UserModel>().userVo;
  const int vipLevel = user.vipLevel;
  if (message.has_viplevel()) user.vipLevel = upTo(MOST_LEVEL, message.viplevel());
  if (message.has_payamount()) user.payAmount = std::max(0, message.payamount());
  if (message.has_testvipexpired())
    user.tryVip(serverTime(), message.testviplevel(), message.testvipexpired());
  if (user.vipLevel != vipLevel) {  // which allows more on these buttons
    refreshBadge(ARMY_ADVISER);
    refreshBadge(GOLDORE);
    refreshBadge(MONEY_TREE);
  }
  take(gainsOf(message));
}};

// The server has taken note of a battle that brings nothing new. What one has brought that was reported
// before the line broke is his since his login. Whoever fights there once more has read of it.
const Handles<msg::BattleOverResMsg> over{[](const msg::BattleOverResMsg& message) {
  if (!message.has_brought() || !isReportedAgain() || !model<FightModel>().isFight()) return;
  RewardVo brought = *ordinaryReward(gainsOf(message.brought()));
  brought.login = 0;
  model<RewardPool>().keep(placeOfAward(), std::make_shared<RewardVo>(std::move(brought)));
}};

const Handles<msg::ConsumeListResMsg> useCounts{[](const msg::ConsumeListResMsg& message) {
  VipModel& vip = model<VipModel>();
  std::vector<int> changed;
  for (const msg::ComsumeResMsg& use : message.list()) {
    const int count = upTo(MOST_USES, use.nowcount());
    if (count != vip.getVipFunc(use.funcid())) changed.push_back(use.funcid());
    vip.addVipFunc(use.funcid(), count);
  }
  for (const msg::ConsumeTipsMsg& tip : message.tips()) vip.addFuncTip(tip.funcid(), tip.tip());

  if (std::ranges::count(changed, VipFunc::ForgeSoul)) emit(ForgeSoulCountChanged{});
  if (!vip.funcTipMap.empty()) emit(UpdateStateRes{});
  for (const int func : changed) {
    if (func == VipFunc::MoneyTree) refreshBadge(MONEY_TREE);
    if (func == VipFunc::CollectMerit) refreshBadge(GONGXUN);
    if (func == VipFunc::OfferPeaches) refreshBadge(ARMY_ADVISER);
    if (func == VipFunc::Salary) refreshBadge(SALARY);
    if (func == VipFunc::GoldMine || func == VipFunc::BuyGoldMine) refreshBadge(GOLDORE);
  }
  emit(VipCountUpData{});
}};

const News morale(Told::Morale, [](const msg::IntResMsg& news) {
  const int wait = numberOf(news, 2);
  const int64_t nextPoint = Bounded(serverTime()) + wait;
  if (auto& won = model<InstanceModel>().nextNodes) won->clear_morale();  // which tells it as it was then
  model<UserModel>().updateMorale(numberOf(news, 0), numberOf(news, 1), wait == -1 ? -1 : nextPoint);
});

}  // namespace
