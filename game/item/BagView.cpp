#include "game/item/BagView.h"

#include <algorithm>
#include <array>

#include "engine/scene/Drag.h"
#include "game/core/Language.h"
#include "game/item/EquipModel.h"
#include "game/ui/Alert.h"
#include "proto/Numbers.h"

namespace {

constexpr std::array BAGS = {Bag::Equip, Bag::Talisman};  // as their tabs stand

int bagFor(const ItemVo& item) { return item.itemType == ItemType::Talisman ? Bag::Talisman : Bag::Equip; }
int sizeOf(int bag) { return bag == Bag::Talisman ? BagSize::Talisman : BagSize::Equip; }

// There is room for what the heroes wear too.
std::vector<ItemVo> cellsOf(int bag) {
  int owned = 0, end = 0;
  std::vector<const ItemVo*> lying;
  for (const auto& [signalId, item] : model<ItemModel>().allItemList()) {
    if (item.itemType == ItemType::Gem || bagFor(item) != bag) continue;
    ++owned;
    if (item.containerId != bag || item.containerIndex < 0) continue;
    end = std::max(end, item.containerIndex + 1);
    lying.push_back(&item);
  }
  constexpr int ROW = EquipModel::BAG_GRID_COLUMNS;
  const int count = std::max({EquipModel::BAG_BASE_GRIDS, std::min(owned, sizeOf(bag)), end});
  std::vector<ItemVo> cells(static_cast<size_t>((count + ROW - 1) / ROW * ROW));
  for (int index = 0; ItemVo & cell : cells)
    cell = {.signalId = -1, .containerId = bag, .containerIndex = index++};
  for (const ItemVo* item : lying)
    if (ItemVo& cell = cells[static_cast<size_t>(item->containerIndex)]; cell.signalId < 0) cell = *item;
  return cells;
}

}  // namespace

BagListItemRenderer::BagListItemRenderer() {
  takeDrops<LiftedItem>(*this, {.received = [this](const LiftedItem& lifted) { receive(lifted); }});
}

void BagListItemRenderer::receive(const LiftedItem& lifted) {
  if (&lifted.from == this) return;
  const int bag = bagFor(lifted.item);
  const bool isWorn = lifted.item.containerId != bag;
  if (isWorn && model<ItemModel>().getBagItemCount(bag) >= sizeOf(bag))
    return alert(*this, lang(bag == Bag::Talisman ? "equip_fullBagTip2" : "equip_fullBagTip1"));
  lifted.from.send(lifted.item, bag, place().containerIndex);
}

BagView::BagView()
    : View(UI_NAME), tabs_({btn_equip, btn_hufu}, [this](int tab) {
        bag_ = BAGS[static_cast<size_t>(tab)];
        cells_.data(cellsOf(bag_));
      }) {
  cells_.size(con_good.width(), con_good.height());
  cells_.rowSize(ItemFace::SIDE, ItemFace::SIDE);
  cells_.arrange(tiles({.gap = 6}));
  cells_.choice(Choice::None);
  tabs_.choose(0);
  on<EquipExchangePositionSuccess>([this](auto& move) { moved(move.places); });
  onItemChange(*this, [this](int signalId) { updateItem(signalId); });
}

void BagView::update(int cell) {
  if (cell < 0) return;
  if (cell >= cells_.count()) return cells_.refresh(cellsOf(bag_));
  cells_.replace(cell, model<ItemModel>().getCell(bag_, cell));
}

void BagView::updateItem(int signalId) {
  const auto cell = std::ranges::find(cells_.data(), signalId, &ItemVo::signalId);
  if (cell != cells_.data().end()) update(static_cast<int>(cell - cells_.data().begin()));
}

// The bag that something has come to, or has left, comes to the front.
void BagView::moved(const std::vector<ItemPlace>& places) {
  for (const ItemPlace& place : places) {
    const auto tab = std::ranges::find(BAGS, place.containerId) - BAGS.begin();
    if (tab == std::ssize(BAGS)) continue;
    if (place.containerId != bag_) return tabs_.choose(static_cast<int>(tab));
    update(place.containerIndex);
  }
}
