/*
 * Lays the title and three bars over the escort road: money and help at the top, automatic escort
 * and what is left for today on the left, the start of a transport and the robbery pause at the
 * bottom. addDeliveryBars() creates, places and anchors them. Each bar fills itself once and again
 * on the events it names in keepCurrent(), reading its numbers from the DeliveryModel. Taps open
 * panels or send questions; apart from the countdowns the bars keep no state of their own.
 */
#include "game/escort/DeliveryBars.h"

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/battle/KeepCurrent.h"
#include "game/core/Language.h"
#include "game/escort/DeliveryPanels.h"
#include "game/escort/DeliveryQuestions.h"
#include "game/escort/Robbing.h"
#include "game/guide/DebugWords.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Placing.h"
#include "game/ui/TimerText.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/View.h"
#include "proto/VipFunc.h"

namespace {

const DeliveryBaseVo& own() { return model<DeliveryModel>().baseVo; }

// The road below can be dragged, and its carts tapped, wherever a bar has no button.
void letFingersThrough(Node& bar) {
  // Looks at direct children only. Whatever else should react to a tap has to be made touchable
  // again afterwards, as the left bar does.
  for (int i = 0; i < bar.children(); ++i)
    if (!dynamic_cast<Button*>(&bar.child(i))) bar.child(i).touchable(false);
}

class DeliverySceneTopView : public View {
  static constexpr auto UI_NAME = "UIDeliverySceneTop";
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_qianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_gold);
  ELEMENT(Button, btn_phbbutton);
  ELEMENT(Button, btn_wenhaobutton);

 public:
  DeliverySceneTopView() : View(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoyuanbao, "goldCoin");
    setHelp(btn_wenhaobutton, 12);
    btn_phbbutton.onTap([this] { openEscortRanking(*this); });
    bufImg_.position(570, 67);
    toolTipTouch(bufImg_, [] {
      // Built when the tip is wanted, so it uses the present count: three carts give 60.
      return std::make_unique<TxtTip>(lang("yunbiao_tongmengbuf", {{"num", own().bundcount * 20}}));
    });
    keepCurrent<UserBaseDataChange, DeliveryBaseDataCom>(*this, [this] { refresh(); });
    refresh();
  }

 private:
  void refresh() {
    lb_qianbi.text(user().getCoin());
    lb_gold.text(user().getGold());
    bufImg_.visible(own().bundcount > 0);
  }

  Node& bufImg_ = adopt(makePicture("img_tupian", "UIResDeliveryMain"));  // his league's carts help him
};

class DeliverySceneLeftView : public View {
  static constexpr auto UI_NAME = "UIDeliverySceneLeft";
  ELEMENT(Button, btn_zdhsbutton);
  ELEMENT(Button, btn_qxzdhsbutton);
  ELEMENT(Button, btn_sxhsbutton);
  ELEMENT(Node, img_heidi);
  ELEMENT(Label, surplusJiBiaoNum);
  ELEMENT(Label, surplusYaBiaoNum);
  ELEMENT(Node, img_hus);

 public:
  explicit DeliverySceneLeftView(DeliveryRoad& road) : View(UI_NAME) {
    time_.position(155, 225);
    letFingersThrough(*this);
    // Has to come after letFingersThrough(), which has just switched off both, as neither is a
    // Button. The handlers keep a reference to the road.
    for (Node* way : {&img_hus, static_cast<Node*>(&time_)}) {  // leads to it
      way->touchable(true);
      way->cursor(HAND);
      onTap(*way, [&road](Touch&) { road.showOwnCar(); });
    }
    btn_zdhsbutton.onTap([this] { openAutomaticEscort(*this); });
    btn_qxzdhsbutton.onTap([] { ask(EscortDeed<EscortAction::SetAutomatic>{{"0"}}); });
    btn_sxhsbutton.onTap([] { ask(EnterRoad()); });
    keepCurrent<DeliveryBaseDataCom>(*this, [this] { refresh(); });
    refresh();
  }

 private:
  void refresh() {
    surplusJiBiaoNum.text(own().robcount);
    surplusYaBiaoNum.text(own().transcount);
    // Just one of the two buttons is visible: with autotype 0 the one that opens the automatic
    // escort, otherwise the one that sends "0" to end it.
    btn_zdhsbutton.visible(own().autotype == 0);
    btn_qxzdhsbutton.visible(own().autotype != 0);
    // Shown first and hidden by the end of the countdown. In the reverse order an end that is
    // reported at once would be undone.
    showWay(true);
    surplusTime_.countDownTo(own().transcd);
  }

  // How long his cart is still under way, as long as it is.
  void showWay(bool isThere) {
    img_hus.visible(isThere);
    img_heidi.height(isThere ? 114 : 78);
  }

  Label& time_ = add<Label>("", TextStyle{.size = 16, .outline = 1});
  // Takes time_ and therefore stands below it, in the order in which members are initialised.
  TimerText surplusTime_{time_, [this] { showWay(false); }};
};

class DeliverySceneBottomView : public View {
  static constexpr auto UI_NAME = "UIDeliverySceneBottom";
  ELEMENT(Button, btn_ksybbutton);
  ELEMENT(Node, img_liangbianheidi);
  ELEMENT(Label, lb_text2);
  ELEMENT(Button, btn_ertiaobutton);

 public:
  DeliverySceneBottomView() : View(UI_NAME) {
    time_.position(149, 141);
    letFingersThrough(*this);
    btn_ksybbutton.onTap([this] { start(); });
    btn_ertiaobutton.onTap([this] { clearRobberyPause(*this); });
    // Listens to more than the base data, because the start button depends on the list of carts.
    keepCurrent<DeliveryBaseDataCom, DeliveryUpdate, DeliveryClose>(*this, [this] { refresh(); });
    refresh();
  }

 private:
  void refresh() {
    // No second start while a cart of the player's own is on the road.
    btn_ksybbutton.visible(!model<DeliveryModel>().carts().find(user().userId));
    // As in the left bar, the pause is shown before the countdown begins, whose end hides it.
    state(true);
    coolingTime_.countDownTo(own().robcd);
  }

  void state(bool pauses) {
    showIf(pauses, {&img_liangbianheidi, &lb_text2});
    // With no robberies left the pause is still shown, but without the button to clear it.
    btn_ertiaobutton.visible(pauses && own().robcount > 0);  // it is sold to whoever can use it
  }

  void start() {
    // Captures nothing and reads the state at each call, so the same test, handed on to
    // spendGold() below, answers for that later moment.
    const auto isRoadOpen = [] { return debugFlags().yabiao || model<DeliveryModel>().isDelivery(); };
    const VipModel& vip = model<VipModel>();
    if (!isRoadOpen()) return alert(*this, lang("yunbiao_yunbiaostate", {{"hours", DeliveryModel::hours()}}));
    // A transport that is left leads straight to the choice of a cart. Only with none left does it
    // come to buying one, and that again only while the VIP level has purchases left.
    if (own().transcount > 0) return chooseCart(*this);
    if (vip.usesLeft(VipFunc::BuyEscort, &VipInfo::buyTransFood) <= 0)
      return alert(*this, lang("yunbiao_yunbiaostate1"));
    // The price is passed as a function as well, worked out when it is called, with 0 if there is
    // none.
    spendGold(*this, {ASKED_ALWAYS, [&vip] { return vip.calcGoldCoin(VipFunc::BuyEscort).value_or(0); }},
              lang("yunbiao_yuanbiaogoumai"), EscortDeed<EscortAction::BuyEscort>(), isRoadOpen);
  }

  Label& time_ = add<Label>("", TextStyle{.size = 16, .color = 0xFFE168, .outline = 1});
  TimerText coolingTime_{time_, [this] { state(false); }};
};

template <class Bar, class... Args>
void addBar(Node& scene, Point at, Anchor where, Args&... args) {
  Node& bar = scene.add<Bar>(args...);
  bar.position(at.x, at.y);
  anchor(bar, where);
}

}  // namespace

// The road must live as long as the scene's bars, since the left one calls it on later taps.
void addDeliveryBars(Node& scene, DeliveryRoad& road) {
  Node& title = scene.adopt(makePicture("img_yunbiaozi", "UIResDeliveryMain"));
  title.position(60, 16);
  // Like the bars' pictures, the title must not catch the fingers that drag the road.
  title.touchable(false);
  anchor(title, Anchor::TopLeft);
  addBar<DeliverySceneTopView>(scene, {129, 21}, Anchor::Top);
  addBar<DeliverySceneLeftView>(scene, {40, 93}, Anchor::Left, road);
  addBar<DeliverySceneBottomView>(scene, {274, 206}, Anchor::Bottom);
}
