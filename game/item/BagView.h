#pragma once

#include "game/item/Bags.h"
#include "game/item/ItemCell.h"
#include "game/ui/View.h"
#include "proto/Items.h"

// A cell of a bag. It takes what is let go over it.
class BagListItemRenderer : public EquipCell {
 public:
  BagListItemRenderer();
};

// The player's bags: weapons, armour and magic weapons in one, talismans in the other.
class BagView : public View {
  static constexpr auto UI_NAME = "UIEquipBag";
  ELEMENT(Button, btn_equip);
  ELEMENT(Button, btn_hufu);
  ELEMENT(Node, con_good);

 public:
  BagView();

 private:
  static constexpr BagGrid GRID{EquipModel::BAG_GRID_COLUMNS, EquipModel::BAG_BASE_GRIDS};
  using Cells = Bags<BagListItemRenderer>;
  Cells& cells_ =
      con_good.add<Cells>(Cells::Tabbed{{btn_equip, Bag::Equip}, {btn_hufu, Bag::Talisman}}, GRID);
};
