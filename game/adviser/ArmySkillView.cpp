/*
 * Fills five slots, one for each round, with the adviser's skills from the model, when the view is
 * built and again at each ArmyAdviserUpdate. A drag carries no more than the position it began at;
 * the item it is dropped on asks for the swap with both positions. Nothing is exchanged here at
 * once: the new order shows when an update leads to refresh() again.
 */
#include "game/adviser/ArmySkillView.h"

#include "engine/scene/Drag.h"
#include "game/adviser/AdviserQuestions.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/adviser/ArmyAdviserTips.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ToolTip.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";
constexpr float SIDE = 72;

// What hangs from the finger.
struct ArmySkillVo {
  int position;  // in skillSeq
};

}  // namespace

// Locked until the adviser has a skill for its round.
class ArmySkillItem : public Node {
 public:
  explicit ArmySkillItem(int position)
      : position_(position),
        frame_(adopt(makeButton("btn_djkuangbutton", COMMON))),
        lock_(adopt(makePicture("img_suo", COMMON))) {
    frame_.size(SIDE, SIDE);
    frame_.enabled(false);
    centerAt(lock_, {SIDE / 2, SIDE / 2});
    // Leaves the same rim on both sides: (72 - 57) / 2 = 7.5.
    icon_.position((SIDE - ICON) / 2, (SIDE - ICON) / 2);
    for (Node* part : {&lock_, static_cast<Node*>(&icon_)}) part->touchable(false);
    onTouch([this](const Touch& touch) { follow(touch); });
    // A locked item stays dark under a drag, since receive() would ignore the drop.
    takeDrops<ArmySkillVo>(*this, {.received = [this](const ArmySkillVo& dragged) { receive(dragged); },
                                   .entered = [this](auto&) { frame_.light(skill_ ? 0.3f : 0); },
                                   .left = [this](auto&) { frame_.light(0); }});
  }

  void show(const ArmyAdviserSkillInfo& skill) {
    // Only the address is kept, and follow() reads it at a later touch, so the skill must live
    // until the next show() or as long as this item.
    skill_ = &skill;
    icon_.load(skill.skillIcon);
    lock_.visible(false);
    frame_.enabled(true);
    // An earlier skill in this place may have had a tip, which must not stay.
    if (skill.skillDes.empty()) return removeToolTipTouch(*this);
    toolTipTouch(*this, tip<ArmyAdviserTips>(skill.skillId));
  }

 private:
  void follow(const Touch& touch) {
    constexpr float SLIP = 40;  // a finger that goes less far only taps, and reads the tip
    // Measured from where the finger came down: 30 across and 20 down is about 36 and still a tap,
    // 30 and 30 is about 42 and begins the drag.
    if (touch.phase != Phase::Moved || !skill_ || (touch.at - touch.began).length() < SLIP) return;
    if (waiting<SwapAdviserSkills>()) return;  // the places are about to change
    auto picture = std::make_unique<DisplayImageLoader>(skill_->skillIcon, Size{ICON, ICON});
    picture->position(-25, -25);
    // The copy hangs from the finger meanwhile. The icon comes back however the drag ends, for the
    // callback ignores its argument.
    icon_.visible(false);
    drag(*this, touch, ArmySkillVo{position_}, std::move(picture), [this](bool) { icon_.visible(true); });
  }

  void receive(const ArmySkillVo& dragged) {
    frame_.light(0);
    // A drop on a locked item or on the item's own place asks for nothing.
    if (skill_ && dragged.position != position_) ask(SwapAdviserSkills{dragged.position, position_});
  }

  static constexpr float ICON = 57;
  int position_;
  const ArmyAdviserSkillInfo* skill_ = nullptr;
  Button& frame_;
  Node& lock_;
  DisplayImageLoader& icon_ = add<DisplayImageLoader>("", Size{ICON, ICON});
};

ArmySkillView::ArmySkillView() : View(UI_NAME) {
  int position = 0;
  for (ArmySkillItem*& slot : slots_) {
    // The layout counts from 1 and skillSeq from 0: lb_round1 and con_skill1 belong to position 0.
    const std::string round = std::to_string(position + 1);
    element<Label>(("lb_round" + round).c_str()).wrap();  // upright
    slot = &element<Node>(("con_skill" + round).c_str()).add<ArmySkillItem>(position++);
  }
  refresh();
  on<ArmyAdviserUpdate>([this](auto&) { refresh(); });
}

void ArmySkillView::refresh() {
  const auto& adviser = model<ArmyAdviserModel>().adviser;
  // Without an adviser the loop ends before its first turn. A place without a skill is passed over
  // and keeps what it shows.
  for (size_t place = 0; adviser && place < slots_.size(); ++place)
    if (const ArmyAdviserSkillInfo* skill = adviser->skillAt(place)) slots_[place]->show(*skill);
}
