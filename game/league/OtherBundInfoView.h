#pragma once

#include "game/league/BundModel.h"
#include "game/ui/View.h"

// The league that was chosen from the list, and the ways into one for who has none.
class OtherBundInfoView : public View {
  static constexpr auto UI_NAME = "UIOtherBundInfo";
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_hostName);
  ELEMENT(Label, lb_placing);
  ELEMENT(Label, lb_introduce);
  ELEMENT(Button, btn_sqjrbutton);
  ELEMENT(Button, btn_ksjrbutton);
  ELEMENT(Button, btn_cjtmbutton);

 public:
  OtherBundInfoView();
  void show(const OtherBundVo& league);

 private:
  void offerWays();
  void apply();

  OtherBundVo league_;
};
