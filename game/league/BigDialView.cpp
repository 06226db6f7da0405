// The league's wheel: contribution for one of eight prizes.

#include <numbers>
#include <utility>

#include "engine/scene/Sequence.h"
#include "game/core/Language.h"
#include "game/core/Random.h"
#include "game/league/BundAwardInfo.h"
#include "game/league/LeagueQuestions.h"
#include "game/league/MembersPanel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"

namespace {

constexpr int DIAL_NUM = 8;

std::string nameOf(int slot) {
  const BundAwardInfo* award = table<BundAwardInfo>().find(slot);
  return award ? award->name : "";
}

// As the player reads what he has won.
std::string prizeOf(int slot) {
  const bool isCoins = slot == 1 || slot == 7, isSouls = slot == 2 || slot == 8;
  return std::to_string(getBundAwardNum(slot, model<BundModel>().bundInfo.level)) +
         (isCoins   ? lang("mailAward_1")
          : isSouls ? lang("mailAward_7")
                    : nameOf(slot));
}

// The slot that he has won and doesn't know of yet; 0 none.
int takeDrawn() {
  const int slot = std::exchange(model<BundModel>().bigDialType, 0);
  return slot >= 1 && slot <= DIAL_NUM ? slot : 0;
}

std::unique_ptr<Node> tipOf(int slot) {
  const int number = getBundAwardNum(slot, model<BundModel>().bundInfo.level);
  return std::make_unique<TxtTip>(nameOf(slot) + " +" + std::to_string(number));
}

// One of the prizes around the wheel.
class DialItem : public Node {
 public:
  DialItem(const View& looks, int slot) {
    constexpr const char* ICONS[] = {"Icon_Coin2.png", "Icon_BattleSoul.png",     "Icon_GoldCoin.png",
                                     "Icon_Exp.png",   "Icon_BingShuCanJuan.png", "Icon_StrengThenStone2.png",
                                     "Icon_Coin3.png", "Icon_BattleSoul.png"};
    const bool isRare = slot == 3 || slot == 7 || slot == 8;
    const Point middle = adopt(looks.spare("img_tmcjxiaoquan"), 0).bounds().center();
    light_.name("img_hufuguangquan");
    light_.position(-9, -9);
    selected(false);
    centerAt(add<DisplayImageLoader>(ICONS[slot - 1], Size{44, 44}), middle);
    adopt(looks.spare(isRare ? "img_zineik" : "img_lanneik")).position(4, 4);
    toolTipTouch(
        *this, [slot] { return tipOf(slot); }, TipSide::Right);
  }

  void selected(bool selected) { light_.visible(selected); }

 private:
  Node& light_ = adopt(makePicture("img_hufuguangquan", "UIResCommon"));
};

// How much nearer a step of the stage brings the next prize, after so many laps.
int pace(int laps) {
  struct Pace {
    double least, more;
  };
  constexpr Pace PACES[] = {{55, 29}, {55, 29}, {55, 29}, {17, 20}, {12, 8}, {4, 5}};
  const Pace& pace = PACES[laps];
  return static_cast<int>(pace.least + pace.more * randomShare());
}

// Stands though the wheel closes meanwhile.
Sequence tell(std::string prize) {
  co_await pause(800ms);
  alert(mainView(), lang("getAwardDisl", {{"value", prize}}));
}

// The answer was lost with the line, and what is left of his contribution tells whether the wheel has turned.
Sequence tellAfterLogin(int contribution) {
  co_await heard<LoginComplete>();
  if (model<BundModel>().myBund.devoteCurrent < contribution) alert(mainView(), lang("bund_wheelLost"));
}

class BigDialView : public View {
  static constexpr auto UI_NAME = "UIBigDial";
  ELEMENT(Label, lb_gongxian);
  ELEMENT(Button, btn_kscjbutton);

 public:
  BigDialView() : View(UI_NAME) {
    for (int slot = 1; slot <= DIAL_NUM; ++slot) {
      constexpr float RADIUS = 120;
      const float angle = std::numbers::pi_v<float> / 4 * static_cast<float>(slot - 1);
      dialList_.push_back(&add<DialItem>(*this, slot));
      dialList_.back()->position(366 + RADIUS * std::cos(angle), 198 + RADIUS * std::sin(angle));
    }
    btn_kscjbutton.onTap([this] { spin(); });
    on<BundAction>([this](auto&) { showContribution(); });
    on<Ended<SpinWheel>>([this](auto&) { turnToPrize(); });
    showContribution();
    turnToPrize();  // which came while it opened anew
  }

 private:
  void showContribution() {
    lb_gongxian.text(lang("bund_ccc28") + std::to_string(model<BundModel>().myBund.devoteCurrent));
  }

  void spin() {
    constexpr int PRICE = 400;
    if (model<BundModel>().myBund.devoteCurrent < PRICE) return alert(*this, lang("bund_ccc8"));
    ask(mainView(), SpinWheel(), [before = model<BundModel>().myBund.devoteCurrent](Ending how) {
      if (how == Ending::Lost) play(mainView(), tellAfterLogin(before));
      if (const int slot = isOpen(BIG_DIAL) ? 0 : takeDrawn()) play(mainView(), tell(prizeOf(slot)));
    });
  }

  void turnToPrize() {
    if (const int slot = takeDrawn()) play(*this, turn(slot));
  }

  // He has paid for it, and may not care to see the wheel turn.
  void left() override {
    if (!prize_.empty()) play(mainView(), tell(std::move(prize_)));
  }

  // Five laps, and on to the prize.
  Sequence turn(int slot) {
    constexpr int LAPS = 5, FAR = 50;
    prize_ = prizeOf(slot);
    int place = 0, laps = 0, gone = 4;
    btn_kscjbutton.touchable(false);
    while (laps < LAPS || place != slot - 1) {
      if (gone > FAR) {
        place = (place + 1) % DIAL_NUM;
        if (place == 0) ++laps;
        light(place);
        gone = 0;
      }
      gone += pace(laps);
      co_await pause(0ms);
    }
    play(mainView(), tell(std::exchange(prize_, {})));
    co_await pause(800ms);
    btn_kscjbutton.touchable(true);
    callCacheAward();
  }

  void light(int place) {
    for (int i = 0; i < DIAL_NUM; ++i) dialList_[static_cast<size_t>(i)]->selected(i == place);
  }

  std::vector<DialItem*> dialList_;  // clockwise from the right
  std::string prize_;                // that the wheel still turns to
};

class BigDialMainView : public MembersPanel {
  static constexpr auto UI_NAME = "UIBigDials";
  ELEMENT(Node, con_1);

 public:
  BigDialMainView() : MembersPanel(UI_NAME) { con_1.add<BigDialView>(); }
};

// A prize is his, however far the wheel has turned.
const ModuleSpec bigDial = module<BigDialMainView>(
    BIG_DIAL, {.layouts = {"UIBigDials", "UIBigDial"}, .takes = isMember, .closed = callCacheAward});

}  // namespace
