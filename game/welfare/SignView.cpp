/*
 * Shows the current month with a tick on each signed day, and beside it the awards of one of four
 * tiers. The button sends the wish to sign; the model's SignUpdate then makes refresh() read the
 * date, the count and the calendar anew. The chosen tier changes only through choose(), at the
 * start and on a tap.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/award/AwardList.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/FillMoney.h"
#include "game/welfare/SignIn.h"
#include "game/welfare/SignModel.h"

namespace {

constexpr auto PACK = "UIResDaySign";
constexpr Size CELL{60, 27};

// The signed days in a calendar of this month.
class SignView : public UIPanelBase {
  static constexpr auto UI_NAME = "UISignMain";
  ELEMENT(Label, lb_month);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_num);
  ELEMENT(Button, btn_qiandaobutton);
  ELEMENT(Button, btn_qd3tbutton);
  ELEMENT(Button, btn_qd7tbutton);
  ELEMENT(Button, btn_qd15tbutton);
  ELEMENT(Button, btn_dymqtbutton);
  ELEMENT(Node, con_2);
  ELEMENT(Node, img_yilingquzi);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt3);
  ELEMENT(Button, btn_ktvipbutton);

 public:
  SignView() : UIPanelBase(UI_NAME) {
    explainSigning({&lb_txt1, &lb_txt2, &lb_txt3});
    btn_qiandaobutton.onTap([] { ask(SignDay{SignAction::Sign}); });
    btn_ktvipbutton.onTap([] {
      ::close(SIGN);
      platformPay();
    });
    // Each handler copies its own kind before the counter moves on, so the tabs answer to 1, 2, 3
    // and 4.
    for (int kind = 1; Button * tab : tabs()) tab->onTap([this, kind = kind++] { choose(kind); });
    // Has to run before firstToTake(), which needs the month and year that refresh() puts into
    // today_.
    refresh();
    choose(firstToTake());
    on<SignUpdate>([this](auto&) { refresh(); });
  }

 private:
  // In the order of the kinds: the constructor and choose() both count from 1 along this array.
  std::array<Button*, 4> tabs() const {
    return {&btn_qd3tbutton, &btn_qd7tbutton, &btn_qd15tbutton, &btn_dymqtbutton};
  }

  void refresh() {
    const SignModel& sign = model<SignModel>();
    today_ = localTime(serverTime());
    lb_month.text(std::to_string(today_.month) + lang("month_yue"));
    lb_num.text(sign.dayList.size());
    btn_qiandaobutton.enabled(!sign.isSign());
    layOutMonth();
  }

  // Six weeks from Sunday on, since the last days of some months stand in the sixth.
  void layOutMonth() {
    constexpr int WEEK = 7, CELLS = 6 * WEEK;
    // Weekdays count from Sunday as 0. On Tuesday the 20th: 2 - 19 % 7 = -3, and with 7 added 4,
    // so the first is a Thursday. Without the added week the remainder could be negative.
    const int blank = (today_.weekday - (today_.day - 1) % WEEK + WEEK) % WEEK;  // before the first
    const int days = getDayNum(today_.month, today_.year);
    con_1.removeChildren();
    for (int cell = 0; cell < CELLS; ++cell) {
      const int day = cell - blank + 1;
      Node& place = con_1.adopt(dayCell(day >= 1 && day <= days ? day : 0));
      place.position(static_cast<float>(cell % WEEK) * CELL.width,
                     static_cast<float>(cell / WEEK) * CELL.height);
    }
  }

  // 0: of another month.
  std::unique_ptr<Node> dayCell(int day) const {
    auto cell = makePicture(day ? "img_kjintian" : "img_kweixianshi", PACK);
    cell->size(CELL.width, CELL.height);
    if (!day) return cell;
    Label& number =
        cell->add<Label>(std::to_string(day), TextStyle{.size = 14, .color = 0x4A2410, .bold = true});
    centerAt(number, {CELL.width / 2, CELL.height / 2});
    // dayList counts the player's thirty days, not those of the month, so the cell is shifted by
    // its distance from today: if today is the 20th and day 12 of the thirty, the cell of the 18th
    // looks for day 10.
    const SignModel& sign = model<SignModel>();
    if (std::ranges::count(sign.dayList, sign.day - (today_.day - day)))
      cell->adopt(makePicture("img_qiandaogou", PACK)).position(CELL.width - 30, -1);
    return cell;
  }

  // The first tier still to be won for which enough days are signed, else the first tab. The
  // fourth asks for as many days as this month has. A kind serves as index here, which holds since
  // the model lists only 1 to 4.
  int firstToTake() const {
    const SignModel& sign = model<SignModel>();
    const std::array needed{SIGN_TIERS[0], SIGN_TIERS[1], SIGN_TIERS[2],
                            getDayNum(today_.month, today_.year)};
    for (const int kind : sign.awardTypeList)
      if (std::ssize(sign.dayList) >= needed[static_cast<size_t>(kind) - 1]) return kind;
    return 1;
  }

  void choose(int kind) {
    // The chosen tab is the disabled one, so it cannot be tapped again while its awards are shown.
    for (int each = 1; Button * tab : tabs()) tab->enabled(each++ != kind);
    con_2.removeChildren();
    con_2.add<AwardList>(getSignAward(kind), con_2.size(), AwardLooks{.onPaper = true}, strip({.gap = 20}));
    // The mark appears once the kind is no longer among those still to be won.
    img_yilingquzi.visible(!std::ranges::count(model<SignModel>().awardTypeList, kind));
  }

  LocalTime today_{};
};

const ModuleSpec sign = module<SignView>(SIGN, {.layouts = {"UISignMain"}});

}  // namespace
