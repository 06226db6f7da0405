/*
 * Keeps the player's state in the treasury as the server tells it and puts his questions to the
 * server. Every answer replaces level, turns and cards as a whole, then the phase is worked out
 * and TreasuryStateRes is sent, so listeners find everything up to date. The server does not say
 * whether the player has shuffled; that is remembered in a setting of his own.
 */
#include "game/games/TreasuryModel.h"

#include <algorithm>

#include "engine/scene/Stage.h"
#include "game/award/RewardVo.h"
#include "game/core/Bounded.h"
#include "game/core/Settings.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/VipFunc.h"
#include "proto/welfare.pb.h"

namespace {

// All four questions take any TreasureResMsg for their answer, so they cannot be told apart by it;
// askOnce() therefore lets only one be under way.
struct TurnCard {
  int position;
  auto message() const { return request(Ask::TurnCard, {position}); }
  bool isAnswer(const msg::TreasureResMsg&) const { return true; }
};
struct DealCards {
  auto message() const { return request(Ask::DealCards); }
  bool isAnswer(const msg::TreasureResMsg&) const { return true; }
};
// The same request as StartAgain; the first number decides: 1 leads on, 0 back to the beginning.
struct GoOn {
  auto message() const { return request(Ask::MoveInTreasury, {1, 0}); }
  bool isAnswer(const msg::TreasureResMsg&) const { return true; }
};
struct StartAgain {
  bool withGold;
  auto message() const { return request(Ask::MoveInTreasury, {0, withGold}); }
  bool isAnswer(const msg::TreasureResMsg&) const { return true; }
};

// The house whose cards were shuffled last, by player.
std::string shuffledBy() { return "treasuryWashed" + user().name; }

const TreasuryLvInfo* levelInfo() { return table<TreasuryLvInfo>().find(model<TreasuryModel>().nowLv); }

TreasuryCardVo cardOf(const msg::BonusItem& message, bool isGained) {
  if (message.type() != TreasuryCardVo::EXIT)
    return {EasyGet::getAward(message.type(), message.count()), isGained, message.id()};
  // The icon depends on nowLv, so the level has to be set before the cards are made.
  return {{.id = TreasuryCardVo::EXIT, .iconRes = model<TreasuryModel>().nowExitResName()},
          isGained,
          message.id()};
}

const Handles<msg::TreasureResMsg> state{[](const msg::TreasureResMsg& message) {
  TreasuryModel& treasury = model<TreasuryModel>();
  const int level = std::clamp(message.level(), 1, TREASURY_HOUSES);
  // Compared before setLevel() overwrites the old level.
  const bool startsAgain = treasury.nowLv != 1 && level == 1;
  treasury.moneyGame = std::max(0, message.lefttimes());
  treasury.setLevel(level);
  treasury.cardVos.clear();
  // All cards of one message are treated alike: in a fresh house they are merely laid out,
  // otherwise each of them is one the player has turned.
  for (const msg::BonusItem& card : message.bonusitems())
    treasury.cardVos.push_back(cardOf(card, !treasury.isFresh()));
  // Cards just dealt anew count as shuffled, so that the phase does not go back to Show.
  treasury.findGamePhase(treasury.isDealing());
  emit(TreasuryStateRes{});
  if (startsAgain)  // behind what the last house has brought
    stage().steadyClock().after(treasury, 0ms, [] {
      if (isOpen(TREASURY)) open(TREASURY_GAME);  // he may have left meanwhile
    });
}};

}  // namespace

void TreasuryModel::setLevel(int level) {
  // Raised on the way up only; falling back to the first house does not clear it.
  if (level > nowLv) islevelup = true;
  nowLv = level;
}

TreasuryGamePhase TreasuryModel::findGamePhase(bool shuffled) {
  const int before = savedVar<int>(shuffledBy(), 0);
  const bool exitFound = std::ranges::any_of(
      cardVos, [](const TreasuryCardVo& card) { return card.isGained && card.id == TreasuryCardVo::EXIT; });
  // Entering house 3 fresh with 2 remembered gives Show and stores 0. Shuffling then gives NoExit
  // and stores 3, so opening the game again does not show the cards a second time.
  gamePhase = isFresh() && !shuffled && before != nowLv ? TreasuryGamePhase::Show
              : exitFound                               ? TreasuryGamePhase::Exited
                                                        : TreasuryGamePhase::NoExit;
  const int now = gamePhase == TreasuryGamePhase::Show ? 0 : nowLv;
  if (now != before) saveVar(shuffledBy(), now);
  return gamePhase;
}

int TreasuryModel::getGameCost() const {
  const TreasuryLvInfo* info = levelInfo();
  if (!info) return 0;
  // Once gold pays, cardVos holds just the turned cards, and their number picks the price. Without
  // a table row the price is 0.
  return isPaidWithGold() ? info->priceAfter(static_cast<int>(cardVos.size())) : info->drawCoin;
}

int TreasuryModel::getResetCardsCost() const {
  const TreasuryLvInfo* info = levelInfo();
  return info ? info->resetCoin : 0;
}

int TreasuryModel::restFreeLife() const {
  return std::max<int>(0,
                       Bounded(FREE_TREASURY_STARTS) - model<VipModel>().getVipFunc(VipFunc::TreasuryFree));
}

int TreasuryModel::restGoldCoinLife() const {
  return model<VipModel>().usesLeft(VipFunc::TreasuryForGold, &VipInfo::treasuresLifeNum);
}

std::string TreasuryModel::nowExitResName() const {
  const TreasuryLvInfo* info = levelInfo();
  return info && !info->resultIcon.empty() ? info->resultIcon : "Icon_Coin.png";
}

bool TreasuryModel::isWaiting() const {
  return waiting<TurnCard>() || isDealing() || waiting<GoOn>() || waiting<StartAgain>();
}
bool TreasuryModel::isDealing() const { return waiting<DealCards>(); }

template <class Question>
void TreasuryModel::askOnce(const Question& question) {
  // A question that comes while another waits is dropped, not queued.
  if (!isWaiting()) ask(question);
}

void TreasuryModel::cardReq(int position) { askOnce(TurnCard{position}); }
void TreasuryModel::gameReset() { askOnce(DealCards()); }
void TreasuryModel::upLv() { askOnce(GoOn()); }
void TreasuryModel::reset(bool withGold) { askOnce(StartAgain{withGold}); }

// Credits the rewards without a window, until the pool has none of this kind left. It and
// realizeGemAward() draw on the same pool, so a reward goes through only one of them.
void realizeAward() {
  while (const Reward reward = model<RewardPool>().take(AwardShowType::TreasuryCards)) gainReward(*reward);
}

void realizeGemAward() {
  // Each reward is handed over to the reward window, which takes it as its own.
  while (Reward reward = model<RewardPool>().take(AwardShowType::TreasuryCards))
    open(REWARD, std::move(reward));
}
