#pragma once

#include "game/growth/DanceSoulModel.h"
#include "game/ui/View.h"

// A war soul on the board.
class DanceSoulItem : public View {
  static constexpr auto UI_NAME = "UIDanceSoulItem";
  ELEMENT(Node, img_liangqilai);
  ELEMENT(Node, img_1tubiaohui);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_text);

 public:
  static constexpr auto LEVEL_UP_CLIP = "SKTWuHunShengJi";

  explicit DanceSoulItem(int id);

  Point middle() const { return con_1.bounds().center(); }
  void refresh();                                // as the player has it
  int applyUpdate(const DanceSoulLvUp& update);  // shows what it has gained, and tells how much experience

 private:
  void showState();
  void pulse();

  const int id_;
  int level_ = 0, exp_ = 0;
};
