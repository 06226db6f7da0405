#pragma once

#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/item/ItemCell.h"
#include "game/ui/View.h"

struct ItemPlace;

// A cell of a bag. It takes what is let go over it.
class BagListItemRenderer : public ItemCell {
 public:
  BagListItemRenderer();

 private:
  void receive(const LiftedItem& lifted);
};

// The player's bags: weapons, armour and magic weapons in one, talismans in the other. A cell stands for the
// same place as on the server, so that gaps stay gaps.
class BagView : public View {
  static constexpr auto UI_NAME = "UIEquipBag";
  ELEMENT(Button, btn_equip);
  ELEMENT(Button, btn_hufu);
  ELEMENT(Node, con_good);

 public:
  BagView();

 private:
  void update(int cell);
  void updateItem(int signalId);
  void moved(const std::vector<ItemPlace>& places);

  using Cells = List<BagListItemRenderer, ItemVo>;
  Cells& cells_ = con_good.add<Cells>();
  int bag_ = 0;  // Bag::…
  Tabs tabs_;
};
