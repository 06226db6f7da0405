#include "game/award/ItemIcon.h"

#include "game/core/Resources.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Tips.h"
#include "proto/Numbers.h"

namespace {

std::string packOf(const ItemShowVo& item) {
  switch (item.itemType) {
    case ItemType::Weapon:
    case ItemType::Armor:
      return "UIResEquipICON";
    case ItemType::MagicWeapon:
      return "UIResMagicICON";
    case ItemType::Talisman:
      return "UIResTalismanICON";
  }
  return "ImageIcon";
}

}  // namespace

std::vector<std::string> itemIcons(const std::any&) {
  return {pack("UIResEquipICON"), pack("UIResMagicICON"), pack("UIResTalismanICON")};
}

TipMaker tipOf(const ItemShowVo& item) {
  return tip<AwardInfoTips>(item.desc.empty() ? item.name : item.name + "&" + item.desc);
}

std::unique_ptr<Node> makeIcon(const ItemShowVo& item, Size size) {
  auto icon = std::make_unique<DisplayImageLoader>(item.iconRes, size, packOf(item));
  toolTipTouch(*icon, tipOf(item));
  return icon;
}
