/*
 * Draws one activity as a scrolling page: a head with its times, title picture and description,
 * and below that a row for each award. show() compares what it gets with the copy it keeps, then
 * either builds the whole page or replaces just the rows that differ. A row's button first goes
 * through takeWithRoom() and then asks the server, naming the activity and the row's place. The
 * claim itself doesn't touch the row, which changes when show() is called with the new state.
 */
#include "game/activity/SemActivityContentView.h"

#include <algorithm>
#include <utility>

#include "game/activity/SemActivityHelp.h"
#include "game/award/AwardStep.h"
#include "game/award/ItemIcon.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/Split.h"
#include "game/hero/HeroVo.h"
#include "game/item/ItemTips.h"
#include "game/net/Questions.h"
#include "game/ui/Alert.h"
#include "game/ui/FitInto.h"
#include "game/ui/HBox.h"
#include "game/ui/MainView.h"
#include "game/ui/NumberHelp.h"
#include "game/ui/ToolTip.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/welfare.pb.h"

namespace {

// The answer is matched by the activity alone, so a new state of that activity answers a claim for
// any of its rows.
struct TakeNewActivityAward {
  int activity, row;
  auto message() const { return request(Ask::TakeNewActivityAward, {activity, row}); }
  bool isAnswer(const msg::NewActive& state) const { return state.no() == activity; }
};

// ---- What it says

class SemActivityContentTopView : public View {
  static constexpr auto UI_NAME = "UISemActivityContentTop";
  ELEMENT(Label, lb_activityTimeLab);
  ELEMENT(Label, lb_awardTimeLab);
  ELEMENT(Node, con_title);
  ELEMENT(Node, img_shanshuijin);
  ELEMENT(Node, con_dis);

 public:
  explicit SemActivityContentTopView(const SemActivityVo& activity) : View(UI_NAME) {
    lb_activityTimeLab.text(getTimeArea(activity.startTime, activity.endTime));
    lb_awardTimeLab.text(getTimeArea(activity.bonusStartTime, activity.bonusEndTime));
    // Runs when the picture has come, which may be never. The room is measured now, before the
    // picture is adopted, and travels with the callback. A picture that is too high is cut down to
    // the room's height, a lower one keeps its own.
    con_title.adopt(getImage(activity.activityTitleUrl, [this, room = con_title.bounds()](Image& title) {
      img_shanshuijin.visible(false);  // which stood in for it
      title.height(std::min(title.height(), room.height));
      title.x((room.width - title.width()) / 2);
    }));
    describe(activity.activityDis);
  }
  // build() puts the awards below this. It holds once describe() has filled con_dis, which the
  // constructor has done.
  float foot() const { return con_dis.bounds().bottom(); }

 private:
  void describe(const std::string& text) {
    constexpr float GAP = 5;
    const float width = con_dis.width();  // which long words would stretch
    float y = 0;
    for (const std::string_view words : split(text, ';')) {
      Label& line = con_dis.add<Label>("", TextStyle{.size = 16, .color = 0xFFE9C4});
      line.markup(std::string(words));
      // Wrapping and width have to be set before the height is read below, or a text of several
      // lines would count as one and the next would lie over it.
      line.wrap();
      line.width(width);
      line.y(y);
      y += line.height() + GAP;
    }
  }
};

// ---- What it brings

ItemShowVo thingOf(const SemActivityAwardVo::Award& award) {
  // Callers must make sure that itemId is set, since it is read without a test. A type not listed
  // gives an empty thing, which iconOf() knows by its empty name.
  enum { Armor = 1, Weapon = 2, HeroMaterial = 22, Hero = 23, MagicWeapon = 24 };
  switch (award.type) {
    case Armor:
      return EasyGet::getArmor(*award.itemId);
    case Weapon:
      return EasyGet::getWeapon(*award.itemId);
    case HeroMaterial:
      return EasyGet::getHeroMaterial(*award.itemId, award.count);
    case Hero:
      return EasyGet::getHero({.id = *award.itemId});
    case MagicWeapon:
      return EasyGet::getFabao(*award.itemId);
  }
  return {};
}

// Null for what this game doesn't know yet.
std::unique_ptr<Node> iconOf(const SemActivityAwardVo::Award& award, float size) {
  // The same number means different things: type 1 with an itemId is a piece of armor, without one
  // it is the Icon numbered 1. So this has to be decided before the type is read.
  if (award.itemId) {
    const ItemShowVo thing = thingOf(award);
    if (thing.name.empty()) return nullptr;
    auto picture = makeIcon(thing, {size, size});
    if (thing.itemType == ItemType::MagicWeapon)  // it comes as new
      toolTipTouch(*picture, tip<TipMinLevelMagicweapon>(thing.id));
    return picture;
  }
  auto icon = getIcon(static_cast<Icon>(award.type));
  if (icon) icon->size(size, size);
  return icon;
}

// A picture in a frame, and how much of it there is.
class SemActivityOddItem : public Container {
 public:
  explicit SemActivityOddItem(const SemActivityAwardVo::Award& award) : Container({FRAME, FRAME}) {
    adopt(makePicture("img_kuan", "UIResSemActivity")).size(FRAME, FRAME);
    // Without an icon the frame stays empty, but the count is still shown.
    if (auto icon = iconOf(award, ICON)) adopt(std::move(icon)).position(EDGE, EDGE);
    constexpr size_t SHORTENED = 5;  // "1万"
    Label& count =
        add<Label>(getAb(award.count, SHORTENED), TextStyle{.size = 14, .color = WHITE, .outline = 1});
    // The label is as wide as the frame and lies over the icon, whose tool tip needs the touch.
    count.touchable(false);
    count.align(Align::Center);
    count.width(FRAME);
    count.y(FRAME - count.height() + 2);
  }

 private:
  // 33 + 2 * 2 makes a frame of 37.
  static constexpr float ICON = 33, EDGE = 2, FRAME = ICON + 2 * EDGE;
};

class SemActivityAwardItemView : public AwardStepRow {
 public:
  SemActivityAwardItemView(const SemActivityAwardVo& award, std::function<void()> take)
      : AwardStepRow("UISemActivityAwardItem") {
    // The awards are left empty here because lay() fills con_awards in its own way. State 0 gets
    // neither a button's action nor a stamp.
    show({.task = award.awardTerm,
          .awards = {},
          .take = award.state == 1 ? std::move(take) : nullptr,
          .stamp = award.state == 2 ? AwardStep::Stamp::Taken : AwardStep::Stamp::None});
    auto& condition = element<Label>("lb_task");
    fitInto(condition.bounds(), condition, condition.style().size);
    lay(award.awardInfos);
  }

 private:
  // Two have the most room between them, five and more the least. What is too wide gets smaller.
  void lay(const std::vector<SemActivityAwardVo::Award>& awards) {
    const size_t count = awards.size();
    Node& place = element<Node>("con_awards");
    auto& box = place.add<HBox>(count == 2 ? 8.f : count > 4 ? 3.f : 5.f);
    for (const auto& award : awards) box.add<SemActivityOddItem>(award);
    box.layout();
    // Only ever shrinks: a box of 250 in a place of 200 is scaled by 0.8, a narrow one keeps its
    // size. layout() has to come first, as it settles the width.
    if (box.width() > place.width()) box.scale(place.width() / box.width());
    box.position((place.width() - box.width()) / 2, (place.height() - box.height()) / 2);
  }
};

class SemActivityAwardView : public View {
  static constexpr auto UI_NAME = "UISemActivityAward";

 public:
  explicit SemActivityAwardView(const SemActivityVo& activity)
      : View(UI_NAME), rows_(activity.awardList.size()) {
    for (size_t row = 0; row < rows_.size(); ++row) show(activity, row);
  }

  // Draws a row for the first time or in place of the old one. `row` must be below the number of
  // awards the view was made with; SemActivityContentView::show() builds a new view when that
  // number changes. Rows stand at 24, 72, 120 and so on.
  void show(const SemActivityVo& activity, size_t row) {
    constexpr float LEFT = -10, FIRST = 24, PITCH = 48;
    if (rows_[row]) rows_[row]->remove();
    rows_[row] = &add<SemActivityAwardItemView>(activity.awardList[row], taking(activity, row));
    rows_[row]->position(LEFT, FIRST + PITCH * static_cast<float>(row));
  }

 private:
  // Nothing, where the message can't carry the activity's number.
  static std::function<void()> taking(const SemActivityVo& activity, size_t row) {
    if (!std::in_range<int>(activity.activityId)) return {};
    std::vector<ItemShowVo> provisions;
    // Only anima is passed on as something that needs room; awards with an itemId and other icons
    // are not in the list.
    for (const auto& award : activity.awardList[row].awardInfos)
      if (!award.itemId && static_cast<Icon>(award.type) == Icon::Anima)
        provisions.push_back(EasyGet::getAward(AwardKind::Anima, award.count));
    const TakeNewActivityAward claim{static_cast<int>(activity.activityId), static_cast<int>(row)};
    // The action holds copies and no pointer to the row or this view, so the row may be replaced
    // while the question is on its way.
    return [provisions, claim] { takeWithRoom(mainView(), provisions, [claim] { take(claim); }); };
  }

  static void take(const TakeNewActivityAward& claim) {
    ask(mainView(), claim, [](Ending how) {
      // Says that the activity is over only for a refusal that the player hasn't been told of
      // already.
      if (how == Ending::Refused && !isTold(how)) alert(mainView(), lang("semActivity_isOver"));
    });
  }

  // The view owns the rows as its children; these pointers only find them again. Each is null
  // until show() has drawn its row.
  std::vector<Node*> rows_;
};

}  // namespace

SemActivityContentView::SemActivityContentView(Size window) {
  size(window.width, window.height);
  thinBar(true);
}

// A finger may lie on the button of a row that stays as it is.
void SemActivityContentView::show(const SemActivityVo& activity) {
  // After these two lines shown_ is the new state and `awards` the old awards. `before` is the old
  // state with the new awards put in, so comparing it with `activity` finds a change in anything
  // but the awards.
  SemActivityVo before = std::exchange(shown_, activity);
  const auto awards = std::exchange(before.awardList, activity.awardList);
  // An empty page is built even for an unchanged activity: SemActivityMainView::list() clears the
  // content but not shown_.
  if (!content().children() || before != activity || awards.size() != activity.awardList.size())
    return build();
  for (size_t row = 0; row < awards.size(); ++row)
    if (awards[row] != activity.awardList[row])
      static_cast<SemActivityAwardView&>(*awards_).show(activity, row);
}

// The head comes first, since its foot tells where the awards begin. Without awards, awards_ isn't
// set anew.
void SemActivityContentView::build() {
  constexpr float LEFT = 38, GAP = 10;
  content().removeChildren();
  const auto& top = content().add<SemActivityContentTopView>(shown_);
  if (!shown_.awardList.empty()) {
    awards_ = content().add<SemActivityAwardView>(shown_);
    awards_->position(LEFT, top.foot() + GAP);
  }
  layOutLater();
}
