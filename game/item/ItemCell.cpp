#include "game/item/ItemCell.h"

#include "engine/scene/Drag.h"
#include "engine/scene/Gestures.h"
#include "game/award/ItemIcon.h"
#include "game/item/EquipModel.h"
#include "game/item/ItemQuestions.h"
#include "game/ui/Parts.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";
constexpr auto REST = 166ms;  // ten steps

}  // namespace

ItemCell::ItemCell()
    : frame_(adopt(makeButton("btn_djkuangbutton", COMMON))),
      thing_(frame_.add()),
      glow_(frame_.adopt(makePicture("img_guang", COMMON))) {
  for (Node* part : {static_cast<Node*>(&frame_), &glow_}) part->size(ItemFace::SIDE, ItemFace::SIDE);
  for (Node* part : {&thing_, &glow_}) part->touchable(false);
  frame_.onTap([this] {
    if (!isEmpty()) model<EquipModel>().select(place_.signalId);
  });
  onHold(*this, REST, [this] {
    isHeld_ = face_ && !isCarried_ && !isSent_;
    look();
  });
  onTouch([this](const Touch& touch) { follow(touch); });
  on<UpdateSelectedItemSuccess>([this](auto&) { mark(); });
  mark();
}

void ItemCell::show(const ItemVo& place) {
  place_ = place;
  thing_.removeChildren();
  face_ = isEmpty() ? nullptr : &thing_.add<ItemFace>(place);
  isHeld_ = isCarried_ = isSent_ = false;
  removeToolTipTouch(*this);
  // Down there it leaves the details and their buttons in sight.
  if (!isEmpty()) toolTipTouch(*this, tipOf(EasyGet::getItem(place)), TipSide::Down);
  frame_.silent(isEmpty());
  mark();
  look();
}

void ItemCell::mark() {
  const bool isSelected = !isEmpty() && model<EquipModel>().isSelected(place_);
  frame_.selected(isSelected);
  glow_.visible(isSelected);
}

void ItemCell::look() {
  thing_.visible(!isCarried_ && !isSent_);
  if (face_) face_->lift(isHeld_);
}

void ItemCell::follow(const Touch& touch) {
  const bool moves = touch.phase == Phase::Moved;
  if (!isHeld_ || (!moves && touch.phase != Phase::Ended && touch.phase != Phase::Cancelled)) return;
  isHeld_ = false;
  if (moves) carryOff(touch);
  look();
}

void ItemCell::carryOff(const Touch& touch) {
  isCarried_ = true;
  model<EquipModel>().select(place_.signalId);
  auto picture = makeIcon(EasyGet::getItem(place_), {ItemFace::PICTURE, ItemFace::PICTURE});
  picture->position(-25, -50);  // above the finger, to be seen
  drag(*this, touch, LiftedItem{place_, *this}, std::move(picture), [this](bool) {
    isCarried_ = false;
    look();
  });
}

// The thing may have moved while it was carried.
void ItemCell::send(const ItemVo& lifted, int container, int cell) {
  const ItemVo* now = model<ItemModel>().getItem(lifted.signalId);
  if (!now) return;
  isSent_ = true;
  ask(*this, MoveItem{now->containerId, now->containerIndex, container, cell}, [this](Ending) {
    isSent_ = false;
    look();
  });
  look();
}
