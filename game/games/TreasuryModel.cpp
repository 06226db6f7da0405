#include "game/games/TreasuryModel.h"

#include <algorithm>

#include "game/award/RewardVo.h"
#include "game/core/Bounded.h"
#include "game/core/Json.h"
#include "game/core/Settings.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/VipFunc.h"
#include "proto/welfare.pb.h"

namespace {

struct TurnCard {
  int position;
  auto message() const { return request(Ask::TurnCard, {position}); }
  bool isAnswer(const msg::TreasureResMsg&) const { return true; }
};

// The level whose cards were shuffled last, by player.
std::string shuffledBy() { return "treasuryWashed" + model<UserModel>().userVo.name; }

const TreasuryLvInfo* levelInfo() { return table<TreasuryLvInfo>().find(model<TreasuryModel>().nowLv); }

TreasuryCardVo cardOf(const msg::BonusItem& message, bool isGained) {
  TreasuryCardVo card{EasyGet::getAward(message.type(), message.count()), isGained, message.id()};
  if (message.type() == TreasuryCardVo::EXIT) card.iconRes = model<TreasuryModel>().nowExitResName();
  return card;
}

const Handles<msg::TreasureResMsg> state{[](const msg::TreasureResMsg& message) {
  TreasuryModel& treasury = model<TreasuryModel>();
  const bool startsAgain = treasury.nowLv != 1 && message.level() == 1;
  treasury.moneyGame = std::max(0, message.lefttimes());
  treasury.setLevel(message.level());
  const bool isFresh = message.lefttimes() == TreasuryModel::FRESH_DEAL;
  treasury.cardVos.clear();
  for (const msg::BonusItem& card : message.bonusitems()) treasury.cardVos.push_back(cardOf(card, !isFresh));
  emit(TreasuryStateRes{});
  if (startsAgain) open(TREASURY_GAME);
}};

}  // namespace

void TreasuryModel::setLevel(int level) {
  if (level > nowLv) islevelup = true;
  nowLv = level;
}

TreasuryGamePhase TreasuryModel::findGamePhase(bool shuffled) const {
  const bool isFresh = moneyGame == FRESH_DEAL;
  const bool wasShuffled = shuffled || savedVar<int>(shuffledBy(), 0) == nowLv;
  if (isFresh && !wasShuffled) return TreasuryGamePhase::Show;
  if (!isFresh || shuffled) saveVar(shuffledBy(), nowLv);
  const bool exitFound = !isFresh && std::ranges::count(cardVos, TreasuryCardVo::EXIT, &TreasuryCardVo::id);
  return exitFound ? TreasuryGamePhase::Exited : TreasuryGamePhase::NoExit;
}

int TreasuryModel::getGameCost() const {
  const TreasuryLvInfo* info = levelInfo();
  if (!info) return 0;
  if (!isPaidWithGold()) return info->drawCoin;
  const int place = static_cast<int>(cardVos.size()) - FRESH_DEAL;
  return place >= 0 && place < static_cast<int>(info->yuanbao.size()) ? info->yuanbao[place] : 0;
}

int TreasuryModel::getResetCardsCost() const {
  const TreasuryLvInfo* info = levelInfo();
  return info ? info->resetCoin : 0;
}

int TreasuryModel::restFreeLife() const {
  return std::max<int>(0, Bounded(FREE_LIVES) - model<VipModel>().getVipFunc(VipFunc::TreasuryFree));
}

int TreasuryModel::restGoldCoinLife() const {
  const VipInfo* vip = table<VipInfo>().find(model<UserModel>().userVo.vipLevel);
  return Bounded(vip ? vip->treasuresLifeNum : 0) - model<VipModel>().getVipFunc(VipFunc::TreasuryForGold);
}

std::string TreasuryModel::nowExitResName() const {
  const TreasuryLvInfo* info = levelInfo();
  return info && !info->resultIcon.empty() ? info->resultIcon : "Icon_Coin.png";
}

void TreasuryModel::cardReq(int position) const {
  if (!waiting<TurnCard>()) ask(TurnCard{position});
}

void TreasuryModel::gameReset() const {
  saveVar(shuffledBy(), nullptr);
  send(request(Ask::DealCards));
}

void TreasuryModel::upLv() const { send(request(Ask::MoveInTreasury, {1, 0})); }

void TreasuryModel::reset(bool withGold) const { send(request(Ask::MoveInTreasury, {0, withGold})); }

void realizeAward() {
  if (const Reward reward = model<RewardPool>().take(AwardShowType::TreasuryCards)) gainReward(*reward);
}

void realizeGemAward() {
  if (Reward reward = model<RewardPool>().take(AwardShowType::TreasuryCards)) open(REWARD, std::move(reward));
}
