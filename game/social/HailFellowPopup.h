#pragma once

#include "engine/controls/TextInput.h"
#include "game/ui/View.h"

// Asks for the name of somebody who is to become a friend.
class HailFellowPopup : public View {
  static constexpr auto UI_NAME = "UIHailFellowPopup";
  ELEMENT(Node, img_xibiank);
  ELEMENT(Button, btn_tianjiabutton);
  ELEMENT(Button, btn_quxiaobutton);

 public:
  HailFellowPopup();

 private:
  void addFriend();

  TextInput& name_;
};
