/*
 * Draws the sign-in calendar with its chests and sends the player's wish to sign or to make up for
 * a missed day. The constructor lays out a fixed set of days and chests once. After that each
 * SignUpdate runs refresh(), which hands SignModel to the follow() of each item. The buttons for
 * signing draw nothing themselves: what is on screen comes from the model.
 */
#include <algorithm>

#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/player/Spending.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/FillMoney.h"
#include "game/welfare/SignIn.h"
#include "game/welfare/SignModel.h"

namespace {

constexpr auto PACK = "UIResDaySign";
constexpr Color INK = 0x4A2410;

class DaySignItem : public Node {
 public:
  explicit DaySignItem(int day) : day_(day) {
    touchable(false);
    number_.width(ground_.width());
    number_.align(Align::Center);
    number_.y(std::round((ground_.height() - number_.height()) / 2));
    tick_.position(ground_.width() - tick_.width() - 2, 1);
  }

  void follow(const SignModel& sign) {
    // The count becomes a bool, so a day that is listed twice is signed just the same.
    const bool isSigned = std::ranges::count(sign.dayList, day_);
    tick_.visible(isSigned);
    today_.visible(day_ == sign.day);
    // Only days that went by unsigned are pale. If today is 12, an unsigned 9 is pale, while 12
    // and 15 keep the dark ink.
    number_.color(isSigned || day_ >= sign.day ? INK : MISSED);
  }

 private:
  static constexpr Color MISSED = 0xB0977A;

  int day_;
  // The order of declaration is also the order of the children: the ground comes first, then the
  // mark of today, the number and the tick. Moving a member changes what lies on top.
  Node& ground_ = adopt(makePicture("img_kzuotian", PACK));
  Node& today_ = adopt(makePicture("img_kjintian", PACK));
  Label& number_ = add<Label>(std::to_string(day_), TextStyle{.size = 16, .color = INK, .bold = true});
  Node& tick_ = adopt(makePicture("img_qiandaogou", PACK));
};

// What so many signed days win. It stands open when the player has had it.
class DaySignAwardItem : public Node {
 public:
  // Tiers count from 0 here but from 1 in getSignAward(), so tier 0 asks for award 1 while its
  // picture is img_laiji0.
  explicit DaySignAwardItem(int tier) : tier_(tier), awards_(getSignAward(tier + 1)) {
    centerAt(adopt(makePicture("img_laiji" + std::to_string(tier), PACK)),
             {shut_.width() / 2, shut_.height() + 10});
    showAwards();
    // With the pivot at the middle of the chest's upper edge, layOutChests() can place the item by
    // its centre.
    pivot(shut_.width() / 2, 0);
    toolTipTouch(*this, tip<LinesTip>(lines()));
  }

  void follow(const SignModel& sign) {
    // Counts the signed days wherever they lie; they needn't follow one another. A tier of 5 opens
    // with the fifth entry in dayList.
    const bool isTaken = std::ssize(sign.dayList) >= SIGN_TIERS[static_cast<size_t>(tier_)];
    open_.visible(isTaken);
    shut_.visible(!isTaken);
  }

 private:
  static constexpr size_t SHORTENED = 6;

  // Two in a row below the chest.
  void showAwards() {
    constexpr float ICON = 20, STEP = 62, ROW = 23;
    // Keeps a single award in the middle: one column starts 31 left of the chest's centre, two
    // columns start 62 left of it.
    const auto columns = static_cast<float>(std::min<size_t>(awards_.size(), 2));
    const float left = shut_.width() / 2 - columns * STEP / 2;
    for (size_t i = 0; i < awards_.size(); ++i) {
      // Fills row by row. The fourth award, i = 3, is in the second column of the second row, 62
      // to the right of the first award and 23 below it.
      const Point at{left + static_cast<float>(i % 2) * STEP,
                     shut_.height() + 24 + static_cast<float>(i / 2) * ROW};
      add<DisplayImageLoader>(awards_[i].iconRes, Size{ICON, ICON}).position(at.x, at.y);
      add<Label>(getAb(awards_[i].number, SHORTENED - 1), TextStyle{.size = 13, .color = INK, .bold = true})
          .position(at.x + ICON + 2, at.y + 2);
    }
  }

  std::string lines() const {
    std::string text;
    for (const ItemShowVo& item : awards_)
      text += (text.empty() ? "" : ";") + item.name + "：" + getAb(item.number, SHORTENED);
    return text;
  }

  int tier_;
  const std::vector<ItemShowVo> awards_;
  Node& open_ = adopt(makePicture("img_yilingqubx", PACK));
  Node& shut_ = adopt(makePicture("img_lingqubx", PACK));
};

// The thirty days of the player's sign-in, and what they win.
class DaySignView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIDaySignMain";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_qiandaobutton);
  ELEMENT(Button, btn_buqianbutton);
  ELEMENT(Node, con_2);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt3);
  ELEMENT(Button, btn_ktvipbutton);

 public:
  DaySignView() : UIPanelBase(UI_NAME) {
    layOutDays();
    layOutChests();
    explainSigning({&lb_txt1, &lb_txt2, &lb_txt3});
    lb_txt.outline();
    btn_qiandaobutton.onTap([] { signIn(SignAction::Sign); });
    btn_buqianbutton.onTap([this] {
      // Ends here while a SignDay is still waiting, before the player is asked to spend gold a
      // second time.
      if (waiting<SignDay>()) return;
      spendGold(*this, {ASKED_ALWAYS, MISSED_DAY_COSTS}, lang("signBuqian"),
                [] { signIn(SignAction::MakeUp); });
    });
    btn_ktvipbutton.onTap([] {
      ::close(DAY_SIGN);
      platformPay();
    });
    refresh();
    on<SignUpdate>([this](auto&) { refresh(); });
  }

 private:
  void layOutDays() {
    constexpr int COLUMNS = 7;
    constexpr float WIDTH = 75, HEIGHT = 37;
    for (int day = 1; day <= SIGN_PERIOD; ++day) {
      days_.push_back(&con_1.add<DaySignItem>(day));
      // Day 9 is in the second column of the second row, at 75, 37. Days count from 1, hence the
      // day - 1.
      days_.back()->position(static_cast<float>((day - 1) % COLUMNS) * WIDTH,
                             static_cast<float>((day - 1) / COLUMNS) * HEIGHT);
    }
  }

  void layOutChests() {
    const float step = con_2.width() / SIGN_TIERS.size();
    for (int tier = 0; tier < std::ssize(SIGN_TIERS); ++tier) {
      DaySignAwardItem& chest = con_2.add<DaySignAwardItem>(tier);
      // Puts the pivot in the middle of the tier's equal share of the width: with a step of 100,
      // tier 2 stands at 250.
      chest.x(std::round((static_cast<float>(tier) + .5f) * step));
      chests_.push_back(&chest);
    }
  }

  void refresh() {
    const SignModel& sign = model<SignModel>();
    for (DaySignItem* day : days_) day->follow(sign);
    for (DaySignAwardItem* chest : chests_) chest->follow(sign);
    lb_txt.text(sign.dayList.size());
    btn_qiandaobutton.visible(!sign.isSign());
    btn_buqianbutton.visible(sign.isSupplySign());
  }

  // These pointers only serve refresh(). The items themselves are children of con_1 and con_2, and
  // are not added or removed after the constructor.
  std::vector<DaySignItem*> days_;
  std::vector<DaySignAwardItem*> chests_;
};

const ModuleSpec daySign = module<DaySignView>(DAY_SIGN, {.layouts = {"UIDaySignMain", "UISignAwardPopup"}});

}  // namespace
