#pragma once

#include <map>

#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/item/EquipModel.h"
#include "game/item/ItemFace.h"

int bagFor(const ItemVo& item);  // where it lies when nobody has it: Bag::…
bool hasRoom(int bag, int things = 1);
const char* fullBagText(int itemType);  // the text that says so of the bag for such things; null: it has room
int freeCellOf(int bag);                // the first

struct BagGrid {
  int columns, fewestCells;
};
std::vector<ItemVo> cellsOf(int bag, const BagGrid& grid);

// Some of the player's bags, each with its tab. A cell stands for the same place as on the server, so that
// gaps stay gaps. The bag that something has come to, or has left, comes to the front.
template <class Cell>
class Bags : public List<Cell, ItemVo> {
 public:
  struct Tab {
    Button& button;
    int bag;
  };
  using Tabbed = std::vector<Tab>;

  Bags(const Tabbed& tabs, const BagGrid& grid)
      : grid_(grid), tabs_(buttonsOf(tabs), [this](int tab) {
          leftAt_[bag_] = this->scrolled();
          bag_ = bags_[static_cast<size_t>(tab)];
          this->data(cellsOf(bag_, grid_));
          this->scrollTo(leftAt_[bag_]);
        }) {
    for (const Tab& tab : tabs) bags_.push_back(tab.bag);
    this->rowSize(ItemFace::SIDE, ItemFace::SIDE);
    this->arrange(tiles({.gap = 6}));
    on<EquipExchangePositionSuccess>(*this, [this](const auto& move) { moved(move.places); });
    onItemChange(*this, [this](int signalId) { updateItem(signalId); });
  }

  void open(int bag) { tabs_.choose(static_cast<int>(std::ranges::find(bags_, bag) - bags_.begin())); }

 private:
  static std::vector<std::reference_wrapper<Button>> buttonsOf(const Tabbed& tabs) {
    std::vector<std::reference_wrapper<Button>> buttons;
    for (const Tab& tab : tabs) buttons.push_back(tab.button);
    return buttons;
  }

  void update(int cell) {
    if (cell < 0) return;
    if (cell >= this->count()) return this->refresh(cellsOf(bag_, grid_));
    this->replace(cell, model<ItemModel>().getCell(bag_, cell));
  }

  void updateItem(int signalId) {
    const auto cell = std::ranges::find(this->data(), signalId, &ItemVo::signalId);
    if (cell != this->data().end()) update(static_cast<int>(cell - this->data().begin()));
  }

  void moved(const std::vector<ItemPlace>& places) {
    for (const ItemPlace& place : places) {
      if (!std::ranges::count(bags_, place.containerId)) continue;
      if (place.containerId != bag_) return open(place.containerId);
      update(place.containerIndex);
    }
  }

  std::vector<int> bags_;  // as their tabs stand
  BagGrid grid_;
  int bag_ = 0;
  std::map<int, Point> leftAt_;  // how far each bag was scrolled
  Tabs tabs_;
};
