#pragma once

#include "game/ui/TimerText.h"
#include "game/ui/View.h"

// How long the player trains in his city, and what it has brought. A touch ends it.
class OnHookView : public View {
  static constexpr auto UI_NAME = "UIOnHook";
  ELEMENT(Node, btn_xlbeijingbutton);
  ELEMENT(Label, lb_exp);
  ELEMENT(Label, lb_time);
  ELEMENT(Label, lb_about);

 public:
  OnHookView();

 private:
  void show();
  void tick();
  void gain(int exp);

  TimerText time_{lb_time, {}, "h时m分ss秒"};
  int exp_ = -1;
};
