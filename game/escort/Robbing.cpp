/*
 * Checks whether the player can rob a cart, asks him to confirm, and tells him the outcome after
 * the fight. rob() goes through the obstacles in a fixed order and ends in a refusal, an offer to
 * pay, or a question whose OK calls robDelivery(). The outcome comes back by way of the delivery
 * model, where tellRobberies() picks it up once the battle is left.
 */
#include "game/escort/Robbing.h"

#include "engine/controls/Label.h"
#include "engine/scene/Sequence.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/escort/DeliveryPanels.h"
#include "game/escort/DeliveryQuestions.h"
#include "game/guide/GuidRemindView.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Closed.h"
#include "game/ui/PopUpLayer.h"
#include "proto/Battle.h"
#include "proto/Escorts.h"
#include "proto/VipFunc.h"

namespace {

const DeliveryBaseVo& own() { return model<DeliveryModel>().baseVo; }

// Depends on the time left at the moment of the call, which is why spendGold() gets the function
// and not a number.
int64_t priceOfPause() { return priceOfRobberyPause(own().robcd - serverTime()); }

bool canBuyRobbery() { return model<VipModel>().usesLeft(VipFunc::BuyRobbery, &VipInfo::buyTransRob) > 0; }

void offerRobbery(const Owner& owner) {
  if (!canBuyRobbery())
    return alert(owner, lang("yunbiao_action_" + std::to_string(EscortRefusal::NoRobberyLeft)));
  const VipModel& vip = model<VipModel>();
  spendGold(owner, {ASKED_ALWAYS, [&vip] { return vip.calcGoldCoin(VipFunc::BuyRobbery).value_or(0); }},
            lang("yunbiao_goumaijiebiao"), EscortDeed<EscortAction::BuyRobbery>());
}

// The robbery is taken by value: the coroutine goes on after its caller's temporary is gone.
Sequence tell(Node& scene, DeliveryLogVo robbery) {
  co_await untilAdvised();
  co_await untilClosed(TRAINING_UI);  // to which it may have led as well
  const bool isWon = robbery.result == 1;
  alert(scene, lang(isWon ? "yunbiao_jiebiaochenggong" : "yunbiao_jiebiaoshibai",
                    {{"name", escaped(robbery.relatedName)}, {"num", robbery.robcoin}}));
}

}  // namespace

void layOverRoad(Node& panel, const Owner& opener) {
  closeWith(panel, opener);
  // The panel is hidden, not closed, so it is back as it was when the battle is left.
  panel.on<BattleBegins>([&panel](auto&) { panel.visible(false); });
  panel.on<BattleLeft>([&panel](auto&) { panel.visible(true); });
}

void tellRobberies(Node& scene) {
  scene.on<BattleLeft>([&scene](const BattleLeft& left) {
    auto& robbery = model<DeliveryModel>().robbery;
    // The exchange empties the model's robbery, so the next battle that is left doesn't tell it
    // again. Reports and other kinds of battle leave it stored.
    if (left.battleType == BattleType::Escort && !left.isReport && robbery)
      play(scene, tell(scene, *std::exchange(robbery, {})));
  });
}

void rob(const Owner& owner, const CurrentDeliveryVo& cart) {
  if (cart.userid == user().userId) return;
  if (cart.userid == own().friendid) return alert(owner, lang("yunbiao_haoyouxianzhi"));
  if (cart.isSpared())
    return alert(owner, lang("yunbiao_action_" + std::to_string(EscortRefusal::NothingLeft)));
  if (serverTime() < cart.robedtime + ROBBED_ONCE) return alert(owner, lang("yunbiao_baohuqijie"));
  // First: without one a pause is worth nothing. Other servers have their own say when none is for sale.
  if (own().robcount <= 0 && (canBuyRobbery() || hasOurRules())) return offerRobbery(owner);
  if (own().robcd > serverTime()) return clearRobberyPause(owner);
  const std::string question =
      lang("yunbiao_jiebiaoTishi", {{"name", escaped(cart.userName)}, {"level", cart.userLevel}}) +
      (cart.toRob() ? lang("yunbiao_jiebiaoShu", {{"num", cart.toRob()}}) : "");
  // The answer may come after the cart is gone, so the lambda copies the two ids instead of
  // keeping the reference.
  alert(owner, question,
        {.mode = AlertMode::ButtonOkAndCancel,
         .agreed = [transid = cart.transid, owner = cart.userid] { robDelivery(transid, owner); },
         .follows = untilBattleBegins(question)});
}

void clearRobberyPause(const Owner& owner) {
  const EscortDeed<EscortAction::ClearRobberyPause> clear;
  // Nothing to pay, nothing to confirm: the request goes out at once.
  if (priceOfPause() == 0) return ask(clear);
  spendGold(owner, {ASKED_ALWAYS, priceOfPause}, lang("yunbiao_jiebiaoCD"), clear);
}
