/*
 * Draws the holes around a talisman and the talisman itself as spots that hold an item. show
 * rebuilds the icon only when another item has come, stores the place and lets look set what is
 * visible. Lighting goes through ShowLightState: the hole under the pointer sends its number, and
 * each spot compares it with its own.
 */
#include "game/item/GemstoneView.h"

#include "engine/platform/Cursor.h"
#include "game/award/ItemIcon.h"
#include "game/item/ItemModel.h"
#include "game/item/TalismanModel.h"
#include "game/ui/View.h"

namespace {

Node& centred(Node& part) {
  centerAt(part, {});
  return part;
}

// With a tip for the finger that rests on it.
void showThing(Node& place, const ItemVo& thing, float side) {
  place.removeChildren();
  // A negative id is an empty place: the old icon is gone by now and no new one comes.
  if (thing.signalId < 0) return;
  const ItemShowVo item = EasyGet::getItem(thing);
  Node& icon = centred(place.adopt(makeIcon(item, {side, side})));
  icon.removeChildren();  // the mark of its hole: it lies there
  removeToolTipTouch(icon);
  toolTip(icon, tipOf(item), TipSide::Right);
}

}  // namespace

// The hole must be 1 to 8, as it picks the sign at hole - 1. The children are adopted in the order
// in which the class declares them, whatever the order written here.
GemstoneView::GemstoneView(const View& looks, int hole)
    : ItemSpot(Lifts::AtOnce),
      hole_(hole),
      ziSprite_(centred(adopt(
          looks.spare(std::array{"img_tianzi", "img_zezi", "img_huozi", "img_leizi", "img_dizi", "img_shanzi",
                                 "img_shuizi", "img_fengzi"}[static_cast<size_t>(hole - 1)])))),
      xiangqianSprite_(centred(adopt(looks.spare("img_juchiquan"), 0))),
      graySprite_(centred(adopt(looks.spare("img_hufuguangquan")))),
      gemstoneIcon_(add()),
      img_man_(adopt(looks.spare("img_man"))) {
  for (Node* part : {&ziSprite_, &graySprite_, &img_man_}) part->touchable(false);
  img_man_.position(6, 6);
  on<ShowLightState>([this](const ShowLightState& light) {
    // False for another hole's number, so lighting one hole puts out the one before.
    isLit_ = light.place == hole_;
    look();
  });
}

void GemstoneView::show(const ItemVo& place, bool isOpen) {
  // Compared before put, which replaces the place that this->place() returns.
  if (place.signalId != this->place().signalId) showThing(gemstoneIcon_, place, 46);
  put(place);
  // Set before look, which lights only holes that can be touched.
  touchable(isOpen);
  cursor(isEmpty() ? "" : HAND);
  xiangqianSprite_.visible(isOpen);
  look();
}

void GemstoneView::choose(bool chosen) {
  isChosen_ = chosen;
  look();
}

void GemstoneView::look() {
  const GemstoneVo* gem = model<ItemModel>().gemstones.find(place().signalId);
  gemstoneIcon_.visible(!isAway());
  // An empty hole finds no gem, and so has no mark for full training.
  img_man_.visible(!isAway() && gem && gem->level >= GemstoneVo::FULL_LEVEL);
  graySprite_.visible(touchable() && (isLit_ || isChosen_));
}

void GemstoneView::pointed(bool now) {
  // 0 is no hole, so leaving puts out the light and tells the bag that no hole is meant.
  emit(ShowLightState{now ? hole_ : 0});
  emit(SelectGemstoneInBag{now ? hole_ : 0});
}

// ---- The talisman

TalismanView::TalismanView(const View& looks)
    : ItemSpot(Lifts::AtOnce), bgIcon_(centred(adopt(looks.spare("img_quanliang")))), talismanIcon_(add()) {
  bgIcon_.touchable(false);
  bgIcon_.visible(false);
  on<ShowLightState>(
      [this](const ShowLightState& light) { bgIcon_.visible(light.place == ShowLightState::TALISMAN); });
}

void TalismanView::show(const ItemVo& place) {
  // As with the holes, the comparison has to come before put.
  if (place.signalId != this->place().signalId) showThing(talismanIcon_, place, 65);
  put(place);
  look();
}

void TalismanView::look() { talismanIcon_.visible(!isAway()); }
