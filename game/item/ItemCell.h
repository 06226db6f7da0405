#pragma once

#include "engine/controls/Button.h"
#include "game/item/ItemFace.h"
#include "game/item/ItemSpot.h"

// A framed place of one thing, in a bag or on a hero. A tap tells of it, a finger that rests lifts it off.
class ItemCell : public ItemSpot {
 public:
  ItemCell();
  void show(const ItemVo& place);

 protected:
  void receive(const LiftedItem& lifted);  // it is let go over this cell of a bag
  void glow(bool glows);
  Button& frame_;

 private:
  void look() override;

  Node& thing_;
  Node& glow_;
  ItemFace* face_ = nullptr;
};

// One of the equipment screen, where the thing that was touched last is selected.
class EquipCell : public ItemCell {
 public:
  EquipCell();
  void show(const ItemVo& place);

 private:
  void lifted() override;
  void mark();
};
