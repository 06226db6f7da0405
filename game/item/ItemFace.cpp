/*
 * Draws a thing in two layers, the picture and above it the marks, so that lifting can enlarge the
 * one and hide the other. The marks are worked out once, from the item and what ItemModel knows at
 * that moment; a later change needs a new face.
 */
#include "game/item/ItemFace.h"

#include <array>

#include "engine/controls/Label.h"
#include "game/award/ItemIcon.h"
#include "game/item/ItemModel.h"
#include "game/ui/Parts.h"
#include "proto/Items.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";
constexpr float EDGE = 6, MARK = 20;

void addLevel(Node& marks, const std::string& text) {
  Label& level = marks.add<Label>(text, TextStyle{.bold = true});
  level.outline();
  level.position(ItemFace::SIDE - EDGE - level.width(), EDGE);
}

void addMarks(Node& marks, const ItemVo& item) {
  // The itemId of these two is their level: 12 shows as "+12".
  if (item.itemType == ItemType::Weapon || item.itemType == ItemType::Armor)
    return addLevel(marks, "+" + std::to_string(item.itemId));
  if (item.itemType == ItemType::Talisman && model<ItemModel>().holdsGems(item.signalId)) {
    Node& gem = marks.adopt(makePicture("img_lanbs", COMMON));
    gem.position(ItemFace::SIDE - EDGE - gem.width(), EDGE);
  }
  const MagicWeaponTipVo* state = model<ItemModel>().magicWeapons.find(item.signalId);
  if (item.itemType != ItemType::MagicWeapon || !state) return;
  addLevel(marks, std::to_string(getStar(state->level)));
  Node& star = marks.adopt(makeStar(state->level));
  star.size(MARK, MARK);
  // child(0) is the number that addLevel has just added, so this has to come after it. A number at
  // x 56 puts the star at 36.
  star.position(marks.child(0).x() - MARK, EDGE - 1);
}

}  // namespace

ItemFace::ItemFace(const ItemVo& item) : picture_(add()), marks_(add()) {
  picture_.adopt(makeIcon(EasyGet::getItem(item), {PICTURE, PICTURE}));
  picture_.pivot(PICTURE / 2, PICTURE / 2);
  picture_.position(SIDE / 2, SIDE / 2);
  marks_.touchable(false);
  addMarks(marks_, item);
}

void ItemFace::lift(bool lifted) {
  constexpr float LIFTED = 62;
  picture_.scale(lifted ? LIFTED / PICTURE : 1);
  marks_.visible(!lifted);
}

std::unique_ptr<Node> makeStar(int level) {
  constexpr std::array STAGES = {"img_lvxx", "img_lanxx", "img_zixx", "img_chengxx"};
  const auto stage = static_cast<size_t>(getStage(level));
  // A level outside the four stages gets an empty node, so the result can be adopted without a
  // check.
  if (stage < 1 || stage > STAGES.size()) return std::make_unique<Node>();
  return makePicture(STAGES[stage - 1], COMMON);
}
