/*
 * Draws a framed cell with one thing in it and handles what is dropped on it. show() stores the
 * place in the base class and rebuilds the face, while look() only adjusts that face when the
 * thing is held or away. A drop is checked and then sent by the cell it came from. EquipCell adds
 * the selection, which lives in EquipModel: a tap or a lift changes it there, and the cells redraw
 * their glow on the event.
 */
#include "game/item/ItemCell.h"

#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/item/Bags.h"
#include "game/ui/Alert.h"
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
  // The old face went with the children just removed, so face_ is replaced or cleared here, before
  // look() uses it.
  face_ = isEmpty() ? nullptr : &thing_.add<ItemFace>(place);
  // The tip of the previous thing must go even if the cell is empty now.
  removeToolTipTouch(*this);
  // Down there it leaves the details and their buttons in sight.
  if (!isEmpty()) toolTipTouch(*this, tipOf(EasyGet::getItem(place)), TipSide::Down);
  frame_.silent(isEmpty());
  look();
}

// The other bag may have come to the front while the thing was carried. Its cells mean any free one.
void ItemCell::receive(const LiftedItem& lifted) {
  const ItemVo& thing = lifted.item;
  const int bag = bagFor(thing);
  const bool isItsBag = place().containerId == bag;
  // Nothing happens on its own cell, or if it comes from its proper bag and is dropped on a cell
  // of another.
  if (&lifted.from == this || (thing.containerId == bag && !isItsBag)) return;
  // A move within the bag needs no free cell, so fullness matters only for things from outside.
  const char* full = thing.containerId == bag ? nullptr : fullBagText(thing.itemType);
  if (full) return alert(*this, lang(full));
  // Over its proper bag the thing goes to this very cell, otherwise to a free one there.
  lifted.from.send(thing, bag, isItsBag ? place().containerIndex : freeCellOf(bag));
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

// An empty cell never glows, whatever is selected.
void EquipCell::mark() { glow(!isEmpty() && model<EquipModel>().isSelected(place())); }
