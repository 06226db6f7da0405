// The equipment screen: a beginner's, and that of somebody with a full bag, with each kind of thing selected.

#include "game/app/Tour.h"
#include "game/item/EquipModel.h"
#include "game/ui/Modules.h"
#include "proto/Numbers.h"

namespace {

void openEquipment(Tour& tour, std::string_view picture) {
  open(EQUIPMENT);
  tour.waitFor("the equipment", [] { return Tour::find("con_bag") != nullptr; });
  tour.pass(1s);
  tour.picture(picture);
}

void closeEquipment(Tour& tour) {
  tour.tap("btn_guanbibutton");
  tour.waitFor("the screen below", [] { return !isOpen(EQUIPMENT); });
}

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
  tour.playAs("traveller");
  openEquipment(tour, "85-equipment-of-a-beginner");
  closeEquipment(tour);
});

const TourPart veteran(27, [](Tour& tour) {
  tour.playAs("veteran");
  tour.pass(50s);  // until the news are over
  openEquipment(tour, "86-equipment");
  select(tour, ItemType::Weapon, "86-weapon");
  select(tour, ItemType::Armor, "86-armour");
  select(tour, ItemType::MagicWeapon, "86-magic-weapon");
  tour.tap(*Tour::find("con_bag")->find("btn_hufu"));  // the main screen has one too
  select(tour, ItemType::Talisman, "86-talisman");
  closeEquipment(tour);
});

}  // namespace
