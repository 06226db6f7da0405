#pragma once

#include "game/ui/View.h"

struct ItemVo;

// A magic weapon that somebody wears: what its levels give, a stage of eight on each page, and the ways up
// and back.
class UpgradeMagicweaponView : public View {
  static constexpr auto UI_NAME = "UIEquipMagicweaponUpgrade";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_text1);
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text2);
  ELEMENT(Label, lb_des);
  ELEMENT(Node, img_icogongxun);
  ELEMENT(Node, img_lvsepzjc);
  ELEMENT(Node, img_lansepzjczi);
  ELEMENT(Node, img_zisepzjc);
  ELEMENT(Node, img_chengsepzjc);
  ELEMENT(Button, btn_shangyijiebutton);
  ELEMENT(Button, btn_xiayijiebutton);
  ELEMENT(Button, btn_upgrade);
  ELEMENT(Button, btn_jiangjibutton);

 public:
  explicit UpgradeMagicweaponView(const ItemVo& item);

 private:
  void refresh();
  void showPrice();
  void showPage(int page);
  bool canUpgrade();  // else the player reads why not
  void upgrade();
  void degrade();

  int signalId_;
  int page_ = 1;
};
