// The equipment screen: a beginner's, and that of somebody with a full bag, with each kind of thing selected.

#include "engine/scene/Stage.h"
#include "game/guide/GuideModel.h"
#include "game/hero/TipHeroIcon.h"
#include "game/item/EquipModel.h"
#include "game/item/ItemTips.h"
#include "game/ui/Modules.h"
#include "game/ui/ToolTip.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "proto/RoleHero.h"
#include "tools/tour/Catalogue.h"

namespace {

// Pictures the equipment screen and its tips. The first two parts open the screen as different
// players and call select, which finds the first item of a kind in the item list and picks it
// through EquipModel, not by a tap. It then waits 100 ms before the picture; without such an item
// the selection stays as it was and the picture is still taken. The third part never opens the
// screen and builds its tips from values written here.
void select(Tour& tour, int itemType, std::string_view picture) {
  for (const auto& [signalId, item] : model<ItemModel>().allItemList()) {
    if (item.itemType != itemType) continue;
    model<EquipModel>().select(signalId);
    break;
  }
  tour.pass(100ms);
  tour.picture(picture);
}

const TourPart beginner(27, [](Tour& tour) {
  tour.comeAs("traveller");
  tour.visit(EQUIPMENT, "con_bag", "085-equipment-of-a-beginner");
  tour.leave(EQUIPMENT.name);
  // Set between two visits, so that the lesson is already there when the screen opens again. The
  // selection below is what leads to the picture of the second step.
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::StrengthenEquipment}});
  tour.visit(EQUIPMENT, "con_bag", "085-a-lesson");
  select(tour, ItemType::Weapon, "085-and-its-second-step");
  tour.leave(EQUIPMENT.name);
});

const TourPart veteran(27, [](Tour& tour) {
  tour.comeAs("veteran");
  tour.visit(EQUIPMENT, "con_bag", "086-equipment");
  select(tour, ItemType::Weapon, "086-weapon");
  select(tour, ItemType::Armor, "086-armour");
  select(tour, ItemType::MagicWeapon, "086-magic-weapon");
  // The bounds are in stage coordinates, so the drag starts 36 inside the corner of the panel
  // wherever it lies: a panel at 500, 100 gives 536, 136.
  const Rect bag = Tour::the("con_good").bounds(stage());
  tour.carry({bag.x + 36, bag.y + 36}, {300, 250}, "086-a-thing-on-the-finger");
  tour.tap(Tour::the("btn_hufu", Tour::the("con_bag")));  // the main screen has one too
  select(tour, ItemType::Talisman, "086-talisman");
  tour.leave(EQUIPMENT.name);
});

const TourPart tips(27, [](Tour& tour) {
  constexpr int RING = 1, LAMP = 2, SEAL = 1;
  // Named fields must keep the order in which TalismanVo declares them.
  const TalismanVo seal{.bonuses = readBonuses("4,300,0,201;1,20,1,10;"),
                        .gemstoneProperties = readProperties("1,40;11,2;"),
                        .gemstoneCount = 2,
                        .scrap = 300,
                        .digest = 12};
  const MagicWeaponTipVo state{.level = 9, .currStageProperties = {{17, "7;11"}, {10, "2"}, {1, "142"}}};
  const auto show = [&tour](std::string_view picture, std::initializer_list<TipMaker> tips) {
    pictureOfTips(tour, "装备提示", picture, tips);
  };
  show("087-tips-of-equipment", {tip<TipEquip>(ItemType::Weapon, 12), tip<TipEquip>(ItemType::Armor, 100)});
  show("087-tips-of-magic-weapons", {tip<TipMagicWeapon>(LAMP, state), tip<TipMinLevelMagicweapon>(RING)});
  show("087-tips-of-their-best", {tip<TipMaxLevelMagicweapon>(RING), tip<TipMaxLevelMagicweapon>(20)});
  show("087-tips-of-talismans-and-heroes", {tip<TipTalisman>(SEAL, seal, 276), tip<TipHeroIcon>(ROLE_HERO)});
});

}  // namespace
