#pragma once

#include "game/ui/View.h"

struct ItemVo;

void showName(Label& label, const ItemVo& item);
int levelOfMagicWeapon(const ItemVo& item);
void embedGems(const ItemVo* talisman);  // goes to the talismans, and there to the hero who wears it

// What the equipment screen tells of the selected thing, one of the three at a time.

class DetailBgView : public View {  // nothing is selected
  static constexpr auto UI_NAME = "UIEquipDetailBg";

 public:
  DetailBgView() : View(UI_NAME) {}
};

// A weapon, armour or magic weapon: what its next level costs, and the way there; or what the dealer pays.
class EquipDetailView : public View {
  static constexpr auto UI_NAME = "UIEquipEquipDetail";
  ELEMENT(Node, btn_wqkuangbutton);
  ELEMENT(Label, lb_equipName);
  ELEMENT(Label, lb_level);
  ELEMENT(Label, lb_strenghthenLevel);
  ELEMENT(Label, lb_titleNeedMoney);
  ELEMENT(Label, lb_needMoney);
  ELEMENT(Label, lb_titleNeedStrenghthenStone);
  ELEMENT(Label, lb_needStrenghthenStone);
  ELEMENT(Label, lb_maxLevel);
  ELEMENT(Label, lb_btnInfo);
  ELEMENT(Label, lb_price);
  ELEMENT(Button, btn_sell);
  ELEMENT(Button, btn_qianghuabutton);

 public:
  EquipDetailView();
  void show(const ItemVo& item);

 private:
  void showEquip(const ItemVo& item);
  void showMagicWeapon(const ItemVo& item);
  void sell();

  Node& star_ = add();
};

class TalismanDetailView : public View {
  static constexpr auto UI_NAME = "UIEquipTalismanDetail";
  ELEMENT(Node, con_4);
  ELEMENT(Label, lb_talisman_name);
  ELEMENT(Button, btn_insert);

 public:
  TalismanDetailView();
  void show(const ItemVo& item);
};
