// The cart that the player sends off next: he draws it or buys the best, and chooses who goes along.

#include <algorithm>
#include <array>

#include "engine/scene/Sequence.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/core/Random.h"
#include "game/escort/DeliveryPanels.h"
#include "game/escort/DeliveryQuestions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/social/HailFellowModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/Closed.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Escorts.h"
#include "proto/VipFunc.h"

namespace {

constexpr int CARDS = 5, MOST_CHEERS = 5;

const DeliveryBaseVo& own() { return model<DeliveryModel>().baseVo; }
// Carts count from 1 and the list from 0, so cart 6 reads byCart[5]. Cart 0 turns into a huge
// size_t and fails the check like a cart past the end, so a list that is empty or too short gives
// 0.
int at(const std::vector<int>& byCart, int cart) {
  const auto place = static_cast<size_t>(cart - 1);
  return place < byCart.size() ? byCart[place] : 0;
}
std::string awardOf(int cart) { return lang("yunbiao_award1", {{"num", at(own().vehiclecoin, cart)}}); }

// A frame of light around a card.
Node& addLight(Node& to, const Rect& card) {
  // The light sticks out 7 pixels on each side: for a card of 110 by 132 at 0, 0 it lies at -7, -7
  // and measures 124 by 146.
  constexpr float REACH = 7;
  Node& light = to.adopt(makePicture("img_guang", "UIResCommon"));
  light.position(card.x - REACH, card.y - REACH);
  light.size(card.width + 2 * REACH, card.height + 2 * REACH);
  light.name("light");
  light.touchable(false);
  return light;
}

class DeliveryCalItem : public Node {
 public:
  explicit DeliveryCalItem(int cart) : cart_(cart) {
    // Pictures go by letter: cart 1 ends in "a", cart 5 in "e".
    adopt(makePicture("img_yunbiao" + std::string(1, static_cast<char>('a' + cart - 1)), "UIResDeliveryCar"));
    level_.position(54, 6);
    level_.width(48);
    level_.align(Align::Right);
    award_.y(110);
    award_.width(111);
    award_.align(Align::Center);
    // The labels are members, so they joined the node before the picture adopted above; raising
    // them keeps it from covering them.
    for (Label* words : {&level_, &award_}) words->raise();
  }

  int id() const { return cart_; }
  void refresh() {
    level_.text(at(own().vehiclelevel, cart_));
    award_.markup(awardOf(cart_));
  }
  void seletect(bool lit) { light_.visible(lit); }

 private:
  int cart_;
  Node& light_ = addLight(*this, {0, 0, 110, 132});
  Label& level_ = add<Label>("", TextStyle{.size = 14, .outline = 1});
  Label& award_ = add<Label>("", TextStyle{.size = 14, .outline = 1});
};

class DeliveryCalView : public View {
  static constexpr auto UI_NAME = "UIDeliveryCar";
  ELEMENT(Button, btn_mfsxbcbutton);
  ELEMENT(Button, btn_sxbcbutton);
  ELEMENT(Node, img_teshuybk);
  ELEMENT(Label, lb_lv6);
  ELEMENT(Label, lb_award6);
  ELEMENT(Label, lb_xiaohaoyuanbao);
  ELEMENT(Button, btn_gjhsbutton);
  ELEMENT(Label, lb_zhandouli);
  ELEMENT(Button, btn_qwbzbutton);
  ELEMENT(Label, lb_miyou);
  ELEMENT(Button, btn_xzmybutton);
  ELEMENT(Label, lb_guWu);
  ELEMENT(Button, btn_hsgwbutton);
  ELEMENT(Label, lb_shengyucishu);
  ELEMENT(Button, btn_kshsbutton);

 public:
  explicit DeliveryCalView(Node& panel) : View(UI_NAME), panel_(panel) {
    constexpr float GAP = 7, WIDTH = 110;
    for (int cart = 1; cart <= CARDS; ++cart) {
      auto& card = add<DeliveryCalItem>(cart);
      // Each card starts 117 pixels after the last: 13, 130, 247, 364, 481.
      card.position(13 + static_cast<float>(cart - 1) * (WIDTH + GAP), 7);
      cards_[static_cast<size_t>(cart - 1)] = &card;
    }
    // Both buttons send the same draw; refreshButtons() shows the free one while free draws are
    // left and the paid one after that.
    btn_mfsxbcbutton.onTap([] { ask(EscortDeed<EscortAction::DrawCart>()); });
    btn_sxbcbutton.onTap([this] {
      spendGold(*this, {VipFunc::AskToDrawCart, PRICE_OF_DRAW}, lang("yunbiao_biaocheshuaxin"),
                EscortDeed<EscortAction::DrawCart>());
    });
    btn_gjhsbutton.onTap([this] {
      spendGold(*this, {ASKED_ALWAYS, priceOfTopCart()}, lang("yunbiao_yunbiaogaoji"),
                EscortDeed<EscortAction::BuyTopCart>());
    });
    btn_hsgwbutton.onTap([this] {
      spendGold(*this, {VipFunc::CheerEscort, PRICE_OF_ESCORT_CHEER}, lang("yunbiaoGuWu"),
                EscortDeed<EscortAction::BuyCheer>());
    });
    btn_qwbzbutton.onTap([this] { play(*this, lineUp()); });
    btn_xzmybutton.onTap([this] { choosePartner(*this, [this](const auto* partner) { take(partner); }); });
    // The partner's id is the only parameter. Without a partner the list is empty, rather than
    // holding a "0".
    btn_kshsbutton.onTap([this] {
      ask(EscortDeed<EscortAction::Start>{partner_ ? std::vector{std::to_string(partner_)}
                                                   : std::vector<std::string>()});
    });
    on<DeliveryBaseDataCom>([this](auto&) { refresh(); });
    on<DeliveryUpdate>([this](auto&) { refresh(); });
    on<VipCountUpData>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refreshButtons(); });  // a higher VIP level draws more for nothing
    // The light runs only for carts that have a card in the row; the top cart lies outside the
    // ring.
    on<DeliveryActionType>([this](const DeliveryActionType& done) {
      if (done.actionid == EscortAction::DrawCart && own().vehicleid <= CARDS) turn();
    });
    for (Label* words : {&lb_lv6, &lb_award6}) words->outline();
    topLight_.visible(false);
    take(nullptr);
    refresh();
  }

 private:
  // Once the cart is on the road there is nothing left to choose.
  void refresh() {
    // The return matters: nothing below may work on a panel that has just been removed.
    if (model<DeliveryModel>().carts().find(user().userId)) return panel_.remove();
    // While a draw is under way the cards' lights belong to run(). The new vehicleid may be here
    // before the light has stopped, or even started, and lighting its card now would give the
    // result away.
    const bool isDrawing = turning_ || waiting<EscortDeed<EscortAction::DrawCart>>();
    for (DeliveryCalItem* card : cards_) {
      card->refresh();
      if (!isDrawing) card->seletect(card->id() == own().vehicleid);
    }
    lb_lv6.text(at(own().vehiclelevel, TOP_CART));
    lb_award6.markup(awardOf(TOP_CART));
    lb_xiaohaoyuanbao.text(priceOfTopCart());
    lb_zhandouli.text(lang("zhandouli") + std::to_string(own().battlenum));
    // Each cheer adds 20 %, so 3 cheers read "60%" and the full 5 read "100%".
    lb_guWu.text(std::to_string(own().bufcount * 20) + "%");
    lb_shengyucishu.text(own().transcount);
    if (own().vehicleid == TOP_CART) showTopCart();
    refreshButtons();
  }

  // Kept apart from refresh() because a change of VIP level or the start of a turn touches nothing
  // but the buttons.
  void refreshButtons() {
    const bool turns(turning_),
        isFree = model<VipModel>().usesLeft(VipFunc::DrawCart, &VipInfo::refreshVehicleNum) > 0;
    btn_mfsxbcbutton.visible(isFree);
    btn_sxbcbutton.visible(!isFree);
    // Cart 5 is the best that a draw can bring, so from 5 on drawing is closed, while the top cart
    // can still be bought from 5.
    for (Button* draw : {&btn_mfsxbcbutton, &btn_sxbcbutton})
      draw->enabled(!turns && own().vehicleid < CARDS);
    btn_gjhsbutton.enabled(!turns && own().vehicleid != TOP_CART);
    btn_hsgwbutton.enabled(own().bufcount != MOST_CHEERS);
    btn_kshsbutton.enabled(!turns);
  }

  void showTopCart() {
    for (DeliveryCalItem* card : cards_) card->seletect(false);
    topLight_.visible(true);
  }

  // ---- A draw

  void turn() {
    // An earlier run must end first, or two of them would switch the same lights. A card that is
    // still lit from before goes dark when the new light has passed over it in its first lap.
    if (turning_) turning_->remove();
    turning_ = play(*this, run());
    refreshButtons();
  }

  // A light runs around the cards, ever more slowly, until it has found the one that was drawn. Which one
  // that is may be told while it runs.
  Sequence run() {
    struct Pace {
      int least, spread;
    };
    // One pace for each lap. Every round of the loop adds least to least + spread - 1 to way, and
    // the light moves on once way exceeds 50. With 55 it moves each round; with 17 to 36 it needs
    // 2 or 3 rounds, with 12 to 19 it needs 3 to 5, and with 4 to 8 it needs 7 to 13.
    constexpr std::array<Pace, 7> PACES{{{55, 29}, {55, 29}, {55, 29}, {17, 20}, {12, 8}, {4, 5}, {2, 5}}};
    constexpr size_t LAPS = 4;
    constexpr int ENOUGH = 50;
    size_t lap = 0;
    // Five full laps come first, then the light goes on to the drawn card: for cart 3 that is 25
    // steps and 2 more. The cart is read anew each round, so news during the run still counts.
    // Without the cap at CARDS, cart 6 would match no card and the loop would never end.
    for (int card = 0, way = 0; lap <= LAPS || card != std::min(own().vehicleid, CARDS) - 1;) {
      if (way > ENOUGH) {
        cards_[static_cast<size_t>(card)]->seletect(false);
        card = (card + 1) % CARDS;
        if (card == 0) ++lap;
        cards_[static_cast<size_t>(card)]->seletect(true);
        way = 0;
      }
      const Pace& pace = PACES[std::min(lap, PACES.size() - 1)];
      way += pace.least + randomBelow(pace.spread);
      co_await pause(0ms);
    }
    // This has to be emptied before refresh(), which otherwise would still take the light for
    // running, leave the cards alone and keep the buttons disabled.
    turning_ = {};
    refresh();
  }

  // ---- Who goes along

  // The panel makes room, and shows the new power when it is back.
  Sequence lineUp() {
    // Hidden and not removed, because this sequence plays on a view inside the panel and has to go
    // on after the formation closes. If a fight has begun by then, the panel stays hidden.
    panel_.visible(false);
    open(ZHENGFA, FormationMode::ForEscort);
    co_await untilClosed(ZHENGFA);
    panel_.visible(!model<FightModel>().hasBegun());
  }

  // Keeps just the id for the start request and shows the name; null means that nobody goes along.
  void take(const HailFellowVo* partner) {
    partner_ = partner ? partner->userId : 0;
    lb_miyou.text(partner ? partner->name : "无");
  }

  Node& panel_;
  // Built from the bounds of img_teshuybk, so it must stay declared after that element.
  Node& topLight_ = addLight(*this, img_teshuybk.bounds());
  std::array<DeliveryCalItem*, CARDS> cards_{};
  // Set by turn() and emptied by run() at its end; while it is set, drawing, buying the top cart
  // and starting are disabled.
  Ref<Node> turning_;
  int64_t partner_ = 0;
};

class DeliveryCalMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIDeliveryCars";
  ELEMENT(Label, lb_yuanbao);

 public:
  DeliveryCalMainView() : UIPanelBase(UI_NAME) {
    // The view gets the whole panel, so that it can hide or remove the frame and the gold display
    // along with itself.
    auto& body = add<DeliveryCalView>(*this);
    body.position(24, 62);
    anchor(body, Anchor::Center);
  }

 private:
  MoneyUnit gold_{lb_yuanbao, MoneyUnit::GOLDCOIN, {.rises = false}};
};

}  // namespace

void chooseCart(const Owner& opener) { layOverRoad(popUp<DeliveryCalMainView>(), opener); }
