/*
 * One view serves two occasions of seven days: days of login and days of buying gold. An Occasion
 * gives it the title, the award of each day, a function that tells the present state and one that
 * claims. The view asks for that state afresh on each refresh and each tap, and hands it to the
 * day items, so it keeps no progress of its own. Claims go to the server, and events bring the
 * change back.
 */
#include <algorithm>
#include <numeric>

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/award/AwardModel.h"
#include "game/award/ItemIcon.h"
#include "game/award/TakeGift.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Cell.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/ui/Alert.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/GiftModel.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Awards.h"

namespace {

constexpr int DAYS = 7;
constexpr auto PACK = "UIResLanding";
constexpr size_t SHORTENED = 5;

// How far the player is.
struct SevenDays {
  int today = 0;           // above 7: they are over
  std::vector<int> taken;  // days whose award he has had
  bool canTake = false;
  std::string hint;
  // The count turns into a bool, so a day listed twice still counts as taken.
  bool isTaken(int day) const { return std::ranges::count(taken, day); }
};

// Which days count, what they bring, and how he claims it.
struct Occasion {
  std::string title;
  std::vector<int> awards;  // rows of their table
  // Plain function pointers: a lambda given here can't capture anything, so state has to come from
  // the models.
  SevenDays (*now)();
  void (*claim)(const Owner& panel);
  std::vector<ItemShowVo> awardOf(int day) const {
    // Days count from 1 and rows from 0. Day 0, day 8 or a day beyond a short table brings an
    // empty list instead of a read outside the vector.
    return day >= 1 && day <= std::ssize(awards) ? getAwardList(awards[static_cast<size_t>(day) - 1])
                                                 : std::vector<ItemShowVo>();
  }
};

std::string dayPicture(int day) { return "img_" + std::to_string(day) + "tian"; }

// What a day brings, and how it went.
class LandingAwardItem : public Node {
 public:
  LandingAwardItem(int day, const std::vector<ItemShowVo>& awards) : day_(day) {
    Node& name = adopt(makePicture(dayPicture(day), PACK));
    name.size(80, 25);
    name.position(4, 5);
    // Awards stand under each other, 29 apart: the first at 37, the second at 66.
    for (float y = 37; const ItemShowVo& award : awards) {
      constexpr float ICON = 26, STEP = 29;
      adopt(makeIcon(award, {ICON, ICON})).position(8, y);
      add<Label>(getAb(award.number, SHORTENED), TextStyle{.size = 16, .outline = 1}).position(38, y + 3);
      y += STEP;
    }
    // The marks were made with the members, before the name and the icons, so they are raised to
    // lie over them.
    for (Node* mark : {&taken_, &missed_}) {
      mark->raise();
      mark->touchable(false);
      mark->position(2, 96);
    }
  }

  void follow(const SevenDays& days) {
    // With today at 5, an untaken day 3 shows as missed and a taken one as taken. When today is 8,
    // each untaken day is missed and no day is chosen.
    const bool isTaken = days.isTaken(day_), isPast = day_ < days.today;
    taken_.visible(isTaken);
    missed_.visible(isPast && !isTaken);
    chosen_.visible(day_ == days.today);
  }

 private:
  int day_;
  Node& ground_ = adopt(makePicture("img_tian", PACK));
  Node& chosen_ = adopt(makePicture("img_jintian", PACK));
  Node& taken_ = adopt(makePicture("img_yilingqu", PACK));
  Node& missed_ = adopt(makePicture("img_yiguoqi", PACK));
};

class SevenDaysView : public UIPanelBase {
  static constexpr auto UI_NAME = "UILandings";
  ELEMENT(Image, img_title);
  ELEMENT(Node, con_1);
  ELEMENT(Image, dayDis);
  ELEMENT(Node, img1);
  ELEMENT(Node, img2);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt3);
  ELEMENT(Button, btn_lingqubutton);

 public:
  explicit SevenDaysView(Occasion occasion) : UIPanelBase(UI_NAME), occasion_(std::move(occasion)) {
    img_title.picture(partOf(occasion_.title, PACK));
    for (Label* words : {&lb_txt1, &lb_txt2, &lb_txt3}) words->outline();
    for (int day = 1; day <= DAYS; ++day) {
      constexpr float STEP = 92;
      // The items are made as children of con_1; days_ just points to them for later refreshes. A
      // short award table still gives seven items, some without icons.
      days_.push_back(&con_1.add<LandingAwardItem>(day, occasion_.awardOf(day)));
      days_.back()->x(static_cast<float>(day - 1) * STEP);
    }
    btn_lingqubutton.onTap([this] {
      // The day is worked out at the tap, so the room is checked for the award of the day that
      // then holds.
      takeWithRoom(*this, occasion_.awardOf(occasion_.now().today), [this] { occasion_.claim(*this); });
    });
    refresh();
    // The two occasions change by different events, and the shared view listens for them all. A
    // refresh for the other occasion does no harm, as it reads the state again.
    on<UpdateActivity>([this](auto&) { refresh(); });
    on<SevenDayAwardDataCom>([this](auto&) { refresh(); });
    on<GiftReceived>([this](auto&) { refresh(); });
  }

 private:
  void refresh() {
    const SevenDays now = occasion_.now();
    for (LandingAwardItem* day : days_) day->follow(now);
    btn_lingqubutton.visible(now.canTake);
    lb_txt3.text(now.hint);
    // Beyond the seven days the details of today are hidden, while the strip of days and the hint
    // stay.
    const bool isOn = now.today >= 1 && now.today <= DAYS;
    showIf(isOn, {&dayDis, &img1, &img2, &lb_txt1, &lb_txt2});
    if (!isOn) return;
    dayDis.picture(partOf(dayPicture(now.today), PACK));
    std::vector<ItemShowVo> award = occasion_.awardOf(now.today);
    // There are two places. One award is filled up with an empty item, which clears the second
    // place; a third would show in the strip alone.
    award.resize(2);
    show(award[0], img1, lb_txt1);
    show(award[1], img2, lb_txt2);
  }

  static void show(const ItemShowVo& item, Node& place, Label& words) {
    constexpr float ICON = 49, EDGE = 3;
    // The icon of the day before has to go, since each refresh adopts a new one.
    place.removeChildren();
    if (!item.iconRes.empty()) place.adopt(makeIcon(item, {ICON, ICON})).position(EDGE, EDGE);
    words.text(item.name.empty() ? "" : "× " + getAb(item.number, SHORTENED));
  }

  const Occasion occasion_;
  std::vector<LandingAwardItem*> days_;
};

// ---- The first seven days on which he comes

SevenDays loginDays() {
  const ActiveVo* told = model<ExcitingActivityModel>().getActive(Activity::SevenDays);
  // No activity told gives 0, which becomes DAYS + 1 below. So 0 and 8 both mean over: all untaken
  // days pass for missed, and the hint is the closing one.
  const int today = told ? Cell(told->param(2)) : 0;
  return {.today = today ? today : DAYS + 1,
          .taken = told ? Cell(told->param(0)) : std::vector<int>(),
          .canTake = model<ExcitingActivityModel>().isGet7Award(),
          .hint = lang(today >= 1 && today <= DAYS ? "landing_hint" : "landing_over")};
}

struct LandingAwardView : SevenDaysView {
  // The base is built from awards(), which is static because no object exists yet when it runs.
  // The base's constructor also calls loginDays through its first refresh.
  LandingAwardView()
      : SevenDaysView({.title = "img_title", .awards = awards(), .now = loginDays, .claim = [](const Owner&) {
                         ask(TakeActivityAward{Activity::SevenDays});
                       }}) {}

  static std::vector<int> awards() {
    std::vector<int> rows;
    // Without this row the list stays empty, and the days show no awards.
    if (const auto* info = table<ActiveParamInfo>().find("20131017sevenlogin"))
      for (const std::string& row : info->values) rows.push_back(Cell(row));
    return rows;
  }
};

const ModuleSpec landing = module<LandingAwardView>(LANDING_AWARD, {.layouts = {"UILandings"}});

// ---- Seven days on which he buys gold

struct RechargeToday {
  // The module waits for an answer of the same type that fills GiftModel::rechargeDay, the source
  // of rechargeDays().
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::SevenDayAward); }
  bool isAnswer(const msg::IntResMsg& news) const { return news.msgtype() == Told::SevenDayAward; }
};

SevenDays rechargeDays() {
  const GiftModel::RechargeDay& day = model<GiftModel>().rechargeDay;
  // Just the number of received gifts matters, not their ids: three gifts stand for days 1, 2 and
  // 3. So no day here can show as missed.
  std::vector<int> taken(model<AwardModel>().getGiftsReceived(GiftType::SevenDays).size());
  std::iota(taken.begin(), taken.end(), 1);  // they come in their order
  // With 2 taken and today's open, today is day 3. Once that is taken there are 3 and isGet is
  // set, so it stays 3 until the flag falls. After the seventh it is held at 7.
  return {.today = std::min(static_cast<int>(taken.size()) + !day.isGet, DAYS),
          .taken = std::move(taken),
          .canTake = !day.isGet,
          .hint = lang("sevenDay_hint", {{"gold", day.gold}, {"num", GOLD_OF_A_RECHARGE_DAY}})};
}

// Tests the gold before anything is sent. The request carries no day: the list is {1} each time.
void claimRechargeAward(const Owner& panel) {
  if (model<GiftModel>().rechargeDay.gold >= GOLD_OF_A_RECHARGE_DAY)
    return ask(TakeGift{GiftType::SevenDays, {1}});
  alert(panel, lang("sevenDay_lack"), {.mode = AlertMode::LackMoney});
}

struct SevenDayAwardView : SevenDaysView {
  SevenDayAwardView()
      : SevenDaysView({.title = "img_sevenAward",
                       .awards = {50000, 50001, 50002, 50003, 50004, 50005, 50006},
                       .now = rechargeDays,
                       .claim = claimRechargeAward}) {}
};

const ModuleSpec recharge = module<SevenDayAwardView>(
    SEVEN_DAY_AWARD, {.layouts = {"UILandings"}, .waitsFor = answer<RechargeToday>(), .entersAgain = true});

}  // namespace
