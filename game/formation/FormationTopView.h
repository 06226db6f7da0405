#pragma once

#include "game/formation/LineUp.h"
#include "game/ui/View.h"

// How strong the heroes are whom the player has placed, saved or not.
class FormationTopView : public View {
  static constexpr auto UI_NAME = "UIFormationTop";
  ELEMENT(Node, img_zhenrzdl);
  ELEMENT(Label, lb_power);
  ELEMENT(Label, lb_xiangong);

 public:
  FormationTopView();
  void tell(int heroId);  // whose values a tap on the power tells
  void show(const LineUp& lineUp);

 private:
  void showPower();

  LineUp lineUp_;
};
