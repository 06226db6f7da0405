#pragma once

#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ExpBar.h"
#include "game/ui/View.h"

// How far the league has come, and what its members do for it and with it.
class BundActivityView : public View {
  static constexpr auto UI_NAME = "UIBundActivity";
  ELEMENT(Node, con_flag);
  ELEMENT(Label, lb_level);
  ELEMENT(Node, con_exp);
  ELEMENT(Button, btn_choujiang);
  ELEMENT(Button, btn_xianShu);
  ELEMENT(Button, btn_juanxian);
  ELEMENT(Button, btn_tongmengzhan);
  ELEMENT(Node, con_choujiang);
  ELEMENT(Node, con_xianShu);
  ELEMENT(Node, con_juanxian);
  ELEMENT(Node, con_tongmengzhan);

 public:
  BundActivityView();
  void refresh();

 private:
  DisplayImageLoader& qizhi_ = con_flag.add<DisplayImageLoader>("", con_flag.size());
  ExpBar& expBar_ = con_exp.add<ExpBar>();
};
