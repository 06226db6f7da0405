#pragma once

#include "game/ui/View.h"

struct ItemVo;
struct TalismanBonus;

// What the gems of a talisman give together, and how many of each colour that takes.
class StrengthenTalismanDetail : public View {
  static constexpr auto UI_NAME = "UIStrengthenTalismanDetail";
  ELEMENT(Node, con_4);
  ELEMENT(Label, lb_talisman_name);
  ELEMENT(Button, btn_xiangqianbsbutton);

 public:
  static constexpr int ROWS = 4;
  explicit StrengthenTalismanDetail(const ItemVo& item);

 private:
  void show(const ItemVo& item);
  void write(int row, const TalismanBonus* bonus);
};
