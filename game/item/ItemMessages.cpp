/*
 * Writes what the server tells of items into ItemModel and then emits events, from which the rest
 * of the game learns what has changed. The model comes first, so that a listener finds the new
 * state there. New things, whole lists and moves all end in tellPlaces, which also settles cells
 * that are taken twice. Old values are read before a put replaces them, since the event depends on
 * the difference.
 */
#include <algorithm>

#include "game/award/RewardVo.h"
#include "game/battle/FightModel.h"
#include "game/item/Bags.h"
#include "game/item/Received.h"
#include "game/net/Handles.h"
#include "game/net/WholeList.h"
#include "game/ui/Badges.h"
#include "game/ui/Modules.h"
#include "proto/Awards.h"
#include "proto/Items.h"

namespace {

void announce(const ItemVo& gained) {
  if (gained.source == ItemSource::Silent) return;
  // Held back while the fight is on. Once it is over, the same source opens the window at once.
  if (gained.source == ItemSource::AfterBattle && model<FightModel>().isFight())
    return model<RewardPool>().keep(AwardShowType::Campaign, itemReward(gained));
  const bool isGranted = gained.source == ItemSource::Granted || gained.source == ItemSource::GrantedToo;
  const bool isGreat = isGranted && gained.itemType == ItemType::MagicWeapon;
  open(isGreat ? AWARD : REWARD, itemReward(gained));
}

void lose(int signalId) {
  // Nothing is told of an id that is already gone, so a loss reported twice emits one event.
  if (!model<ItemModel>().removeItem(signalId)) return;
  emit(EquipSellSuccess{signalId});
  refreshBadge(EQUIPMENT);
}

ItemPlace placeOf(const ItemVo& item) { return {item.signalId, item.containerId, item.containerIndex}; }

bool isSameCell(const ItemPlace& one, const ItemPlace& other) {
  return one.containerId == other.containerId && one.containerIndex == other.containerIndex;
}

// What still lies in a cell of a bag that has been filled moves aside: it has left unheard, or is told next.
void tellPlaces(std::vector<ItemPlace> cells) {
  ItemModel& items = model<ItemModel>();
  std::vector<ItemVo> aside;
  for (const ItemPlace& cell : cells) {
    // Bags have negative container ids. Cells left empty, and those of heroes and talismans, push
    // nothing aside.
    if (cell.signalId < 0 || cell.containerId >= 0 || cell.containerIndex < 0) continue;
    for (const auto& [signalId, item] : items.allItemList())
      if (signalId != cell.signalId && isSameCell(placeOf(item), cell)) aside.push_back(item);
  }
  // These are copies, since putItem changes the list that was searched. If thing 7 arrives in cell
  // 3, where 5 lies, and cell 9 is free, 5 is stored in 9 and told before 7 in 3.
  for (ItemVo& item : aside) {
    item.containerIndex = freeCellOf(item.containerId);
    items.putItem(item);
    cells.insert(cells.begin(), placeOf(item));
  }
  emit(EquipExchangePositionSuccess{std::move(cells)});
}

const Handles<msg::ItemInfoResMsg> item{[](const msg::ItemInfoResMsg& message) {
  if (message.itemid() == ITEM_GONE) return lose(message.signalid());
  ItemModel& items = model<ItemModel>();
  const ItemVo* known = items.getItem(message.signalid());
  ItemVo item = itemOf(message);
  // A known thing keeps the source it came with, whatever a later message says.
  item.source = known ? known->source : message.source();
  items.putItem(item);
  refreshBadge(EQUIPMENT);
  if (known) return emit(EquipUpdateSuccess{item.signalId});
  tellPlaces({placeOf(item)});
  if (message.has_source()) announce(item);
}};

// Tells of each cell that looks different now.
void putAnew(const std::vector<ItemVo>& moved) {
  ItemModel& items = model<ItemModel>();
  std::vector<ItemPlace> left, filled;
  for (const ItemVo& item : moved) {
    // The old cell must be noted before putItem overwrites it. If A goes from 1 to 2 and B from 2
    // to 1, both old cells are found among the filled ones and dropped below.
    if (const ItemVo* known = items.getItem(item.signalId))
      left.push_back({-1, known->containerId, known->containerIndex});
    items.putItem(item);
    filled.push_back(placeOf(item));
  }
  // Where two have changed places, nothing is empty.
  std::erase_if(left, [&](const ItemPlace& cell) {
    return std::ranges::any_of(filled, [&](const ItemPlace& other) { return isSameCell(cell, other); });
  });
  left.insert(left.end(), filled.begin(), filled.end());
  if (!left.empty()) tellPlaces(std::move(left));
}

// A reconnected player's things can be elsewhere, or better, than he knows: then an answer was lost.
const Handles<msg::ItemListResMsg> itemList{[](const msg::ItemListResMsg& message) {
  ItemModel& items = model<ItemModel>();
  // Losses come first: a thing that is gone would otherwise still seem to lie in its cell, and
  // tellPlaces would move it aside.
  for (const int64_t id :
       goneFrom(items.allItemList(), message, message.item(), &msg::ItemInfoResMsg::signalid))
    lose(static_cast<int>(id));
  std::vector<ItemVo> moved;
  std::vector<int> changed;
  for (const msg::ItemInfoResMsg& listed : message.item()) {
    const ItemVo item = itemOf(listed);
    const ItemVo* known = items.getItem(item.signalId);
    // Noted while the model still has the old itemId, but told after the moves, when everything is
    // stored.
    if (known && known->itemId != item.itemId) changed.push_back(item.signalId);
    if (!known || placeOf(*known) != placeOf(item))
      moved.push_back(item);
    else
      items.putItem(item);
  }
  putAnew(moved);
  for (const int signalId : changed) emit(EquipUpdateSuccess{signalId});
}};

const Handles<msg::ItemMoveResMsg> moves{[](const msg::ItemMoveResMsg& message) {
  std::vector<ItemVo> moved;
  for (const msg::ItemMove& move : message.itemmove()) {
    const ItemVo* known = model<ItemModel>().getItem(move.signalid());
    if (!known) continue;
    // Changed in a copy, so that putAnew still finds the old cell in the model.
    ItemVo item = *known;
    item.containerId = move.tocontainerid();
    item.containerIndex = cellOf(move.tocontainerindex());
    moved.push_back(item);
  }
  putAnew(moved);
}};

const Handles<msg::MagicStageResMsg> magicStage{[](const msg::MagicStageResMsg& message) {
  ItemModel& items = model<ItemModel>();
  const int signalId = message.signalid();
  const MagicWeaponTipVo state = magicWeaponOf(message);
  switch (message.msgtype()) {
    case MagicAction::State: {
      const MagicWeaponTipVo* known = items.magicWeapons.find(signalId);
      // A first state is compared with itself and emits nothing. After that, 3 known and 5 told is
      // an upgrade, 5 known and 1 told a downgrade.
      const int before = known ? known->level : state.level;
      items.magicWeapons.put(signalId, state);
      if (state.level > before) emit(MagicUpgradeSuccess{signalId});
      if (state.level < before) emit(MagicDegradeSuccess{signalId});
      break;
    }
    case MagicAction::Upgrade:
      items.magicWeapons.put(signalId, state);
      emit(MagicUpgradeSuccess{signalId});
      break;
    case MagicAction::Downgrade:
      items.magicWeapons.put(signalId, state);
      emit(MagicDegradeSuccess{signalId});
      break;
    case MagicAction::Sell:
      // The event goes out while the weapon's state can still be looked up; only then is that
      // removed too.
      lose(signalId);
      items.magicWeapons.remove(signalId);
  }
}};

const Handles<msg::ProtectItemDescListResMsg> talismans{[](const msg::ProtectItemDescListResMsg& message) {
  OrderedMap<int, TalismanVo>& talismans = model<ItemModel>().talismans;
  for (const msg::ProtectItemDescResMsg& state : message.protectitemdesc()) {
    // Asked before put, which creates the entry: the first description fills the model in silence,
    // later ones emit.
    const bool known = talismans.find(state.signalid());
    talismans.put(state.signalid(), talismanOf(state)).signalId = state.signalid();
    if (known) emit(UpdateTalismanTip{state.signalid()});
  }
}};

const Handles<msg::JewelDescListResMsg> gems{[](const msg::JewelDescListResMsg& message) {
  OrderedMap<int, GemstoneVo>& gems = model<ItemModel>().gemstones;
  for (const msg::JewelResMsg& state : message.jewel()) {
    const bool known = gems.find(state.signalid());
    // put hands back the stored entry, which gets its own key as signalId.
    gems.put(state.signalid(), gemOf(state)).signalId = state.signalid();
    if (known) emit(TrainGemstoneRes{state.signalid()});
  }
}};

}  // namespace
