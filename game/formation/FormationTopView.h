#pragma once

#include "game/ui/View.h"

// The player's power, as it is saved.
class FormationTopView : public View {
  static constexpr auto UI_NAME = "UIFormationTop";
  ELEMENT(Node, img_zhenrzdl);
  ELEMENT(Label, lb_power);
  ELEMENT(Label, lb_xiangong);

 public:
  FormationTopView();
  void tell(int heroId);  // whose values a tap on the power tells

 private:
  void showPower();
};
