/*
 * Joins the picture of an item to the tip that suits its type. makeIcon creates the picture, gives
 * toolTipTouch the maker from tipOf and marks a gem with its hole. For magic weapons, talismans
 * and gems the maker looks for the player's own item by signalId when it runs, so the tip tells
 * its state at that moment; without a match the tip is built from the id or the name.
 */
#include "game/award/ItemIcon.h"

#include "engine/controls/Label.h"
#include "game/hero/TipHeroIcon.h"
#include "game/item/ItemModel.h"
#include "game/item/ItemTips.h"
#include "game/ui/DisplayImageLoader.h"
#include "proto/Items.h"

namespace {

// As good as the player's own is now, or as good as it can become.
std::unique_ptr<Node> magicWeaponTip(int id, int signalId) {
  const MagicWeaponTipVo* state = model<ItemModel>().magicWeapons.find(signalId);
  if (state) return std::make_unique<TipMagicWeapon>(id, *state);
  return std::make_unique<TipMaxLevelMagicweapon>(id);
}

std::unique_ptr<Node> talismanTip(int id, int signalId, const std::string& name) {
  const TalismanVo* state = model<ItemModel>().talismans.find(signalId);
  if (state) return std::make_unique<TipTalisman>(id, *state, ownFragments(*state));
  return std::make_unique<TxtTip>(name);
}

std::unique_ptr<Node> gemTip(int id, int signalId) {
  const GemstoneVo* state = model<ItemModel>().gemstones.find(signalId);
  return std::make_unique<TipGemstone>(state ? *state : getGemstoneVo(id, 1));
}

// Gems of one colour look alike. The trigram of its hole tells one from the other.
void markHole(Node& gem, int hole) {
  constexpr TextStyle WRITING{.size = 15, .color = 0xFFE9A8, .bold = true, .outline = 1};
  Label& mark = gem.add<Label>(holeName(hole), WRITING);
  mark.touchable(false);
  mark.position(1, 0);
}

}  // namespace

TipMaker tipOf(const ItemShowVo& item) {
  switch (item.itemType) {
    case ItemType::Weapon:
    case ItemType::Armor:
      return tip<TipEquip>(item.itemType, item.id);
    case ItemType::MagicWeapon:
      // The fields are captured by value, because the maker can outlive the item it was made from.
      return [id = item.id, signalId = item.signalId] { return magicWeaponTip(id, signalId); };
    case ItemType::Talisman:
      return [id = item.id, signalId = item.signalId, name = item.name] {
        return talismanTip(id, signalId, name);
      };
    case ItemType::Gem:
      return [id = item.id, signalId = item.signalId] { return gemTip(id, signalId); };
    case ItemShowVo::HERO:
      return tip<TipHeroIcon>(item.id);
  }
  // A name "A" with the description "B" becomes "A&B". Without a description the name goes alone,
  // with no separator after it.
  return tip<AwardInfoTips>(item.desc.empty() ? item.name : item.name + "&" + item.desc);
}

std::unique_ptr<Node> makeIcon(const ItemShowVo& item, Size size) {
  auto icon = std::make_unique<DisplayImageLoader>(item.iconRes, size, iconPackOf(item.itemType));
  toolTipTouch(*icon, tipOf(item));
  // Null for other types and for a gem that the table lacks; the icon then stays without a mark.
  const auto* gem = item.itemType == ItemType::Gem ? table<GemstoneInfo>().find(item.id) : nullptr;
  if (gem) markHole(*icon, gem->position);
  return icon;
}
