#pragma once

#include "game/main/MainUIView.h"
#include "game/main/NewFunctions.h"

struct AreIconsThere {  // does the upper bar show one in that place, on the stage?
  Rect place;
  mutable bool isTaken = false;
};

// The upper bar: the helper, and what the day has to offer. Five to a row, from the right.
class MainUpIconsUIView : public View {
  static constexpr auto UI_NAME = "UIMainUpIcons";
  ELEMENT(Button, btn_helper);
  ELEMENT(Button, btn_rican);
  ELEMENT(Button, btn_jingcaihuodong);
  ELEMENT(Button, btn_meiriqiandao);
  ELEMENT(Button, btn_shenmishangdian);
  ELEMENT(Button, btn_shouconglibao);
  ELEMENT(Button, btn_denglulibao);
  ELEMENT(Button, btn_fenglu);
  ELEMENT(Button, btn_zaixianjiangli);
  ELEMENT(Button, btn_libao);
  ELEMENT(Button, btn_tequanlibao);
  ELEMENT(Button, btn_czlbbutton);
  ELEMENT(Button, btn_sevenAward);
  ELEMENT(Button, btn_huodong);

 public:
  explicit MainUpIconsUIView(const Hidden& hidden);

 private:
  void leadToFeatures();
  void showOfferedOnes();
  bool isOffered(const Button& button) const;
  void sortVisibleIcon();
  void announce(const OpenFunctionIcon& opened);

  Hidden hidden_;  // until they open to the player here
  const std::vector<Button*> order_;
  const Point first_, step_;
  NewFunctions& newFunctions_ = add<NewFunctions>();
};
