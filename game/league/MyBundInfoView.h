#pragma once

#include "game/ui/View.h"

// What the player's league is, and what can be done about it.
class MyBundInfoView : public View {
  static constexpr auto UI_NAME = "UIMyBundInfo";
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_level);
  ELEMENT(Label, lb_hostName);
  ELEMENT(Label, lb_number);
  ELEMENT(Label, lb_exp);
  ELEMENT(Node, con_introduce);
  ELEMENT(Button, btn_tctmbutton);
  ELEMENT(Button, btn_qttmbutton);
  ELEMENT(Button, btn_shezhibutton);

 public:
  ELEMENT(Button, btn_tctmabutton);  // expels whom the list of members has chosen

  MyBundInfoView();
  void refresh();

 private:
  void quit();
  void setUp();

  Label& introduceLab_;
};
