/*
 * Shows a hero as a row with a portrait and four equipment slots, and sorts the heroes for such a
 * list. A row holds only the hero's id; what the slots show is read from ItemModel, cell by cell,
 * when show(), a move or an item change asks for it. A drop or a tap on an arrow changes nothing
 * on screen by itself: it only asks for a move, and the row redraws when the success event
 * arrives. The arrows depend on the bags as well as on the hero, so offer() runs again after item
 * changes and moves even where a slot stayed the same.
 */
#include "game/item/HeroListRenderer.h"

#include <algorithm>
#include <tuple>

#include "engine/scene/Drag.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/core/Sounds.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/TipHeroIcon.h"
#include "game/item/BestItem.h"
#include "game/item/EquipModel.h"
#include "game/item/ItemQuestions.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/OnTheWay.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Parts.h"
#include "proto/Heroes.h"
#include "proto/Items.h"

namespace {

constexpr auto PACK = "UIResEquip", COMMON = "UIResCommonMobile";
constexpr float FACE = 73, FACE_FRAME = 79, GAP = 3;

const char* soundOf(const ItemVo& item) {
  if (item.itemType == ItemType::Weapon) return "equipmentWeap";
  return item.itemType == ItemType::Armor ? "equipmentArm" : "equipmentItem";
}

// Some magic weapons serve one hero only; he does not give his for another's.
bool mayWear(int heroId, const ItemVo& item) {
  // Only magic weapons are restricted; other kinds pass for any hero here.
  if (item.itemType != ItemType::MagicWeapon) return true;
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(item.itemId);
  if (info && info->heroId && info->heroId != heroId) return false;
  // One from the equipment bag passes. One that lies elsewhere, such as on another hero, passes
  // only while getMagicWeaponHeroId() yields nothing for this hero.
  return item.containerId == Bag::Equip || !model<ItemModel>().getMagicWeaponHeroId(heroId);
}

// Runs once nothing is being moved any more, so it looks up both the best thing and the slot anew.
// If the slot has been filled or the bag has nothing left, no request goes out. A negative
// signalId marks an empty cell.
void wearBest(int itemType, const ItemPlace& slot) {
  const ItemVo* best = getBestBagItem(itemType, slot.containerId);
  const bool isFree = model<ItemModel>().getCell(slot.containerId, slot.containerIndex).signalId < 0;
  if (best && isFree)
    ask(MoveItem{best->containerId, best->containerIndex, slot.containerId, slot.containerIndex});
}

}  // namespace

std::vector<int> heroesInOrder() {
  std::vector<int> heroes;
  for (const auto& [id, hero] : model<HeroModel>().getHeroList()) heroes.push_back(id);
  // Tuples compare from left to right and false sorts before true, so the player's own hero leads
  // and the line-up follows. The minus signs put larger numbers first: of two fighters who wear 3
  // and 1 things, -3 comes before -1. With equal counts the higher id wins, which keeps the order
  // definite.
  std::ranges::sort(heroes, {}, [](int id) {
    const auto worn = static_cast<int>(model<ItemModel>().getHeroItemList(id).size());
    return std::tuple(id != ROLE_HERO, !model<FormationModel>().isUpFormation(id), -worn, -id);
  });
  return heroes;
}

// ---- A slot

HeroEquipmentUI::HeroEquipmentUI(int itemType, const char* caption)
    : itemType_(itemType), caption_(adopt(makePicture(caption, PACK))) {
  caption_.touchable(false);
  caption_.x(std::round((ItemFace::SIDE - caption_.width()) / 2));
}

void HeroEquipmentUI::show(const ItemVo& place) {
  EquipCell::show(place);
  // place() and isEmpty() speak of the new place only after EquipCell::show(), so the caption and
  // the offer come after it.
  caption_.visible(isEmpty());
  offer();
}

void HeroEquipmentUI::offer() {
  const bool isOffered = isEmpty() && getBestBagItem(itemType_, place().containerId);
  // With an arrow below it the caption moves up to 9; without one it is centred.
  caption_.y(isOffered ? 9 : std::round((ItemFace::SIDE - caption_.height()) / 2));
  // Compares what is wanted with whether an arrow exists, so repeated calls neither stack arrows
  // nor remove one twice. This relies on btn_ being empty again after remove().
  if (isOffered == static_cast<bool>(btn_)) return;
  if (!isOffered) return btn_->remove();
  Button& arrow = adopt(makeButton("btn_xiangshangjtbutton", COMMON));
  arrow.name("btn_xiangshangjtbutton");
  arrow.position(std::round((ItemFace::SIDE - arrow.width()) / 2), ItemFace::SIDE - arrow.height() - 6);
  arrow.onTap([this] {
    // The place is copied at the tap, because the move may start later, when this cell may already
    // show another hero.
    const ItemPlace slot{.containerId = place().containerId, .containerIndex = place().containerIndex};
    onceAllLie([type = itemType_, slot] { wearBest(type, slot); });
  });
  const auto tellBest = [this] {
    // Searched inside the function, so that each call names the best thing of that moment and not
    // of the moment when the arrow appeared.
    const ItemVo* best = getBestBagItem(itemType_, place().containerId);
    return best ? tipOf(EasyGet::getItem(*best))() : std::make_unique<Node>();
  };
  toolTipTouch(arrow, tellBest, TipSide::Down);
  btn_ = arrow;
}

// ---- A hero

HeroListRenderer::HeroListRenderer()
    : heroImg_(add()), fightIcon_(adopt(makePicture("img_zhenshangzi", PACK))) {
  // heroImg_ and fightIcon_ exist already, so the frame goes in at index 0 to lie beneath them.
  // The row picture follows at index 0 and so lies beneath the frame.
  Node& frame = adopt(makePicture("img_txdikuang", "UIResCommon"), 0);
  frame.size(FACE_FRAME, FACE_FRAME);
  adopt(makePicture("img_row", COMMON), 0).size(ROW.width - 8, ROW.height - GAP);
  heroImg_.position((FACE_FRAME - FACE) / 2, (FACE_FRAME - FACE) / 2);
  fightIcon_.touchable(false);
  fightIcon_.position(FACE_FRAME - fightIcon_.width() - 3, FACE_FRAME - fightIcon_.height() - 3);
  constexpr std::array CAPTIONS = {"img_wuqizi", "img_kuijiazi", "img_fabaozi", "img_hufuzi"};
  float x = FACE_FRAME + GAP;
  for (size_t slot = 0; slot < slots_.size(); ++slot, x += ItemFace::SIDE + GAP) {
    // Item types count from 1 and slots from 0: slot 0 takes type 1, slot 3 takes type 4.
    // slotFor() and receive() subtract the 1 again.
    slots_[slot] = &add<HeroEquipmentUI>(static_cast<int>(slot) + 1, CAPTIONS[slot]);
    slots_[slot]->position(x, std::round((FACE_FRAME - ItemFace::SIDE) / 2));
  }
  takeDrops<LiftedItem>(*this, {.received = [this](const LiftedItem& lifted) { receive(lifted); }});
  on<EquipExchangePositionSuccess>([this](auto& move) { moved(move.places); });
  onItemChange(*this, [this](int signalId) { updateItem(signalId); });
}

void HeroListRenderer::show(int heroId) {
  // Must be set before the slots are updated, since update() reads the cells of heroId_.
  heroId_ = heroId;
  const HeroVo* hero = model<HeroModel>().getHeroVo(heroId);
  heroImg_.removeChildren();
  if (hero) {
    Node& face = heroImg_.add<DisplayImageLoader>(hero->headImageRes(), Size{FACE, FACE});
    toolTipTouch(face, tip<TipHeroIcon>(heroId));
  }
  fightIcon_.visible(model<FormationModel>().isUpFormation(heroId));
  for (int slot = 0; slot < std::ssize(slots_); ++slot) update(slot);
}

void HeroListRenderer::update(int slot) {
  slots_[static_cast<size_t>(slot)]->show(model<ItemModel>().getCell(heroId_, slot));
}

// What the bags have to offer may be something else now.
void HeroListRenderer::updateItem(int signalId) {
  // Slots are matched by the thing they showed last; their containerIndex is also their index in
  // slots_.
  for (HeroEquipmentUI* slot : slots_)
    if (slot->place().signalId == signalId) update(slot->place().containerIndex);
  for (HeroEquipmentUI* slot : slots_) slot->offer();
}

void HeroListRenderer::moved(const std::vector<ItemPlace>& places) {
  const char* sound = nullptr;
  for (const ItemPlace& place : places) {
    // A move also lists places in bags or on other heroes, and a hero may have cells beyond these
    // four. The bounds check keeps such an index out of slots_.
    if (place.containerId != heroId_ || place.containerIndex < 0 ||
        place.containerIndex >= std::ssize(slots_))
      continue;
    update(place.containerIndex);
    const ItemVo* item = model<ItemModel>().getItem(place.signalId);
    // The first thing found decides the sound, so a swap that touches several slots is heard once.
    if (item && !sound) sound = soundOf(*item);
  }
  if (sound && visible()) playSound(sound);  // a row that nobody sees waits for another hero
  for (HeroEquipmentUI* slot : slots_) slot->offer();
}

void HeroListRenderer::receive(const LiftedItem& lifted) {
  if (lifted.item.containerId == heroId_) return;
  if (!mayWear(heroId_, lifted.item)) return alert(*this, lang("equip_wearMagicweapon_error"));
  // The slot follows from the kind of thing and not from where it was dropped: type 3 goes to cell
  // 2.
  lifted.from.send(lifted.item, heroId_, lifted.item.itemType - 1);
}
