#pragma once

#include <array>

#include "game/item/ItemCell.h"

struct ItemPlace;

// The player himself, then those who fight, then those who wear the most.
std::vector<int> heroesInOrder();

// What a hero wears of one kind. Where that is nothing and the bags have something for him, an arrow puts the
// best of it on.
class HeroEquipmentUI : public EquipCell {
 public:
  HeroEquipmentUI(int itemType, const char* caption);

  void show(const ItemVo& place);
  void offer();  // the bags have changed

 private:
  const int itemType_;
  Node& caption_;
  Ref<Button> btn_;
};

// A hero with his four things. Whatever is let go over him he puts on, wherever it lands.
class HeroListRenderer : public Node {
 public:
  static constexpr Size ROW{388, 87};
  HeroListRenderer();

  void show(int heroId);
  HeroEquipmentUI& slotFor(int itemType) const { return *slots_[static_cast<size_t>(itemType) - 1]; }

 private:
  void update(int slot);
  void updateItem(int signalId);
  void moved(const std::vector<ItemPlace>& places);
  void receive(const LiftedItem& lifted);

  int heroId_ = 0;
  Node& heroImg_;
  Node& fightIcon_;
  std::array<HeroEquipmentUI*, 4> slots_{};
};
