/*
 * Draws steps toward awards as rows and redraws only what looks different. AwardSteps::show()
 * compares new steps with those in the list and replaces the rows that differ;
 * AwardStepRow::show() then sets the parts from the step and hides what it lacks. A row keeps
 * copies of the functions and awards, because its tap handlers are set once and read them at the
 * time of the tap.
 */
#include "game/award/AwardStep.h"

#include <algorithm>

#include "game/award/ItemIcon.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Format.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"

// Functions can't be compared, so only whether there is a take counts. A row that looks the same
// keeps its old take and buy, so the new ones must do the same.
bool AwardStep::looksLike(const AwardStep& other) const {
  const auto isSame = [](const ItemShowVo& one, const ItemShowVo& another) {
    return one.itemType == another.itemType && one.id == another.id && one.number == another.number;
  };
  return task == other.task && word == other.word && stamp == other.stamp && !take == !other.take &&
         shortcut.price == other.shortcut.price && std::ranges::equal(awards, other.awards, isSame);
}

AwardStepRow::AwardStepRow(std::string_view layout)
    : View(layout), btn_gold_(dynamic_cast<Button*>(find("btn_gold"))) {
  // The step may have been taken while the finger was down.
  btn_lqbutton.onTap([this] {
    if (take_) takeWithRoom(*this, awards_, take_);
  });
  if (btn_gold_)
    btn_gold_->onTap([this] {
      if (buy_) buy_();
    });
  for (Node* part : {&img_yilingquzi, &img_yiguoqi}) part->touchable(false);
}

void AwardStepRow::show(const AwardStep& step) {
  take_ = step.take;
  awards_ = step.awards;
  lb_task.markup(step.task);
  lb_word.markup(step.word);
  btn_lqbutton.visible(bool(take_));
  img_yilingquzi.visible(step.stamp == AwardStep::Stamp::Taken);
  img_yiguoqi.visible(step.stamp == AwardStep::Stamp::Expired);
  showAwards(step.awards);
  if (btn_gold_) showShortcut(step.shortcut);
}

// A shortcut without buy hides the button, so a row that is used again shows none left over from
// another step.
void AwardStepRow::showShortcut(const AwardStep::Shortcut& shortcut) {
  buy_ = shortcut.buy;
  btn_gold_->visible(bool(buy_));
  btn_gold_->caption(shortcut.price);
  toolTip(*btn_gold_, tip<TxtTip>(shortcut.tip));
}

void AwardStepRow::showAwards(const std::vector<ItemShowVo>& awards) {
  constexpr float GAP = 4, PITCH = 78, EDGE = 2;
  constexpr size_t SHORTENED = 5;  // "2万"
  con_awards.removeChildren();
  // The frame is as wide as the container is high. At 40 the icon is 36 wide, 2 in from the edge,
  // and the words begin at 44.
  const float frame = con_awards.height();
  for (float x = 0; const ItemShowVo& award : awards) {
    Node& slot = con_awards.adopt(makePicture("img_djkuang", "UIResCommonMobile"));
    slot.size(frame, frame);
    slot.x(x);
    con_awards.adopt(makeIcon(award, {frame - 2 * EDGE, frame - 2 * EDGE})).position(x + EDGE, EDGE);
    const bool isHero = award.itemType == ItemShowVo::HERO;
    Label& amount = con_awards.add<Label>(isHero ? award.name : getAb(award.number, SHORTENED),
                                          TextStyle{.size = 15, .color = 0xFFD75A, .bold = true});
    amount.position(x + frame + GAP, std::round((frame - amount.height()) / 2));
    x += PITCH;
  }
}

// rowLayout is copied into a string, as rows may be made when the text behind the view is gone.
AwardSteps::AwardSteps(Size window, std::string_view rowLayout)
    : List([layout = std::string(rowLayout)] { return std::make_unique<AwardStepRow>(layout); }) {
  size(window.width, window.height);
  thinBar();
}

void AwardSteps::show(std::vector<AwardStep> steps) {
  // Rows are compared by place, which needs equal counts. With another count the whole list is
  // filled anew.
  if (std::ssize(steps) != count()) return refresh(std::move(steps));
  for (int i = 0; i < count(); ++i)
    if (AwardStep& step = steps[static_cast<size_t>(i)]; !step.looksLike(data()[static_cast<size_t>(i)]))
      replace(i, std::move(step));
}
