#pragma once

#include "game/ui/View.h"

// Who the player is and what he has, in the corner of the main screen.
class MainUserInfoUIView : public View {
  static constexpr auto UI_NAME = "UIMainUserInfo";
  ELEMENT(Node, img_headMan);
  ELEMENT(Node, img_headWoman);
  ELEMENT(Node, img_touxiangkuang);
  ELEMENT(Node, img_lvdi);
  ELEMENT(Node, img_expBar);
  ELEMENT(Button, btn_pay);
  ELEMENT(Label, lb_lv);
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_vip);
  ELEMENT(Label, lb_coin);
  ELEMENT(Label, lb_goldCoin);
  ELEMENT(Label, lb_anima);
  ELEMENT(Label, lb_fightForce);

 public:
  MainUserInfoUIView();

 private:
  void refresh();
  void showAnima();

  int64_t anima_;  // that the panel knows of
};
