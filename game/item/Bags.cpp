/*
 * Decides which bag a thing belongs to, whether there is room, and how a bag is laid out as a
 * grid. Both the room test and the grid use sizeOf, and bagFor sorts by item type alone.
 */
#include "game/item/Bags.h"

#include <algorithm>

#include "proto/Items.h"

namespace {

int sizeOf(int bag) {
  if (bag == Bag::Gem) return BagSize::Gem;
  return bag == Bag::Talisman ? BagSize::Talisman : BagSize::Equip;
}

}  // namespace

int bagFor(const ItemVo& item) {
  if (item.itemType == ItemType::Gem) return Bag::Gem;
  return item.itemType == ItemType::Talisman ? Bag::Talisman : Bag::Equip;
}

// Filling the bag to its last place is still allowed.
bool hasRoom(int bag, int things) { return model<ItemModel>().getBagItemCount(bag) + things <= sizeOf(bag); }

const char* fullBagText(int itemType) {
  // An item with nothing but its type will do, as bagFor reads no other field.
  const int bag = bagFor({.itemType = itemType});
  if (hasRoom(bag)) return nullptr;
  if (bag == Bag::Gem) return "equip_fullBagTip3";
  return bag == Bag::Talisman ? "equip_fullBagTip2" : "equip_fullBagTip1";
}

int freeCellOf(int bag) {
  // The bag's size isn't consulted, so for a full bag the result can lie beyond its last place.
  int cell = 0;
  while (model<ItemModel>().getCell(bag, cell).signalId >= 0) ++cell;
  return cell;
}

// There is room for what is worn too.
std::vector<ItemVo> cellsOf(int bag, const BagGrid& grid) {
  int owned = 0, end = 0;
  std::vector<const ItemVo*> lying;
  for (const auto& [signalId, item] : model<ItemModel>().allItemList()) {
    if (bagFor(item) != bag) continue;
    ++owned;
    // Worn things have been counted in owned by now, but get no cell.
    if (item.containerId != bag || item.containerIndex < 0) continue;
    end = std::max(end, item.containerIndex + 1);
    lying.push_back(&item);
  }
  // With 4 columns, at least 8 cells, 9 things owned in a larger bag and the last one at index 10,
  // count is 11, which makes 3 rows and 12 cells.
  const int count = std::max({grid.fewestCells, std::min(owned, sizeOf(bag)), end});
  const int rows = (count + grid.columns - 1) / grid.columns;
  std::vector<ItemVo> cells(static_cast<size_t>(rows * grid.columns));
  for (int index = 0; ItemVo & cell : cells)
    cell = {.signalId = -1, .containerId = bag, .containerIndex = index++};
  // If two things claim one cell, the first keeps it.
  for (const ItemVo* item : lying)
    if (ItemVo& cell = cells[static_cast<size_t>(item->containerIndex)]; cell.signalId < 0) cell = *item;
  return cells;
}
