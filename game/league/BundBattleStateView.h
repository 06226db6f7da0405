#pragma once

#include "game/league/BundBattleModel.h"
#include "game/ui/View.h"

// What a member can do about the battle now: sign up, wait, or read how he has fought.
class BundBattleStateView : public View {
  static constexpr auto UI_NAME = "UIBundBattleState1";
  ELEMENT(Node, img_huodong);
  ELEMENT(Button, btn_baomingbutton);
  ELEMENT(Label, lb_tishi);
  ELEMENT(Node, img_yibaoming);
  ELEMENT(Node, con_1);

 public:
  BundBattleStateView();
  void setState(BundBattlePhase phase);

 private:
  void signUp();
};
