#pragma once

#include "game/item/ItemModel.h"

struct UpdateSelectedItemSuccess {};  // another item is selected, or none

// What the equipment screens share: the item that the player touched last, and how large the bags look.
class EquipModel : public Model {
 public:
  static constexpr int BAG_BASE_GRIDS = 8;  // cells, even of an empty bag
  static constexpr int BAG_GRID_COLUMNS = 4;

  EquipModel() {
    on<EquipSellSuccess>([this](const EquipSellSuccess& sold) {
      if (sold.signalId == selected_) select(NOTHING);
    });
  }

  // Null: nothing is selected.
  const ItemVo* selectedItemVo() const { return model<ItemModel>().getItem(selected_); }
  bool isSelected(const ItemVo& item) const { return selected_ != NOTHING && item.signalId == selected_; }

  static constexpr int NOTHING = -1;
  void select(int signalId) {
    if (std::exchange(selected_, signalId) != signalId) emit(UpdateSelectedItemSuccess{});
  }

 private:
  int selected_ = NOTHING;
};

// Told of each thing that has become another one, or is gone.
inline void onItemChange(const Owner& owner, const std::function<void(int signalId)>& changed) {
  const auto tell = [changed](const auto& event) { changed(event.signalId); };
  on<EquipUpdateSuccess>(owner, tell);
  on<MagicUpgradeSuccess>(owner, tell);
  on<MagicDegradeSuccess>(owner, tell);
  on<EquipSellSuccess>(owner, tell);
}
