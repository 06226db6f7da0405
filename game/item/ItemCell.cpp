#include "game/item/ItemCell.h"

#include "game/award/ItemIcon.h"
#include "game/item/EquipModel.h"
#include "game/ui/Parts.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";

}  // namespace

ItemCell::ItemCell()
    : ItemSpot(Lifts::AfterRest),
      frame_(adopt(makeButton("btn_djkuangbutton", COMMON))),
      thing_(frame_.add()),
      glow_(frame_.adopt(makePicture("img_guang", COMMON))) {
  for (Node* part : {static_cast<Node*>(&frame_), &glow_}) part->size(ItemFace::SIDE, ItemFace::SIDE);
  for (Node* part : {&thing_, &glow_}) part->touchable(false);
  glow(false);
}

void ItemCell::show(const ItemVo& place) {
  put(place);
  thing_.removeChildren();
  face_ = isEmpty() ? nullptr : &thing_.add<ItemFace>(place);
  removeToolTipTouch(*this);
  // Down there it leaves the details and their buttons in sight.
  if (!isEmpty()) toolTipTouch(*this, tipOf(EasyGet::getItem(place)), TipSide::Down);
  frame_.silent(isEmpty());
  look();
}

void ItemCell::glow(bool glows) {
  frame_.selected(glows);
  glow_.visible(glows);
}

void ItemCell::look() {
  thing_.visible(!isAway());
  if (face_) face_->lift(isHeld());
}

// ---- Of the equipment screen

EquipCell::EquipCell() {
  frame_.onTap([this] {
    if (!isEmpty()) model<EquipModel>().select(place().signalId);
  });
  on<UpdateSelectedItemSuccess>([this](auto&) { mark(); });
}

void EquipCell::show(const ItemVo& place) {
  ItemCell::show(place);
  mark();
}

void EquipCell::lifted() { model<EquipModel>().select(place().signalId); }

void EquipCell::mark() { glow(!isEmpty() && model<EquipModel>().isSelected(place())); }
