/*
 * Declares the view whose two countdowns and one refresh() keep the free searches up to date, with
 * no copy of the model's numbers in it.
 */
#pragma once

#include <functional>

#include "game/ui/TimerText.h"
#include "game/ui/View.h"
#include "proto/Heroes.h"

// Both kinds of search, with what each promises and when it is free again.
class HeroExtractFaceView : public View {
  static constexpr auto UI_NAME = "UIHeroExtractFace";
  ELEMENT(Node, con_coin);
  ELEMENT(Node, con_gold);
  ELEMENT(Button, btn_annioubutton1);
  ELEMENT(Button, btn_annioubutton2);
  ELEMENT(Node, img_coinmianfei);
  ELEMENT(Node, img_goldmianfei);
  ELEMENT(Label, lb_coinmiefen);
  ELEMENT(Label, lb_coinTime);
  ELEMENT(Label, lb_goldTime);
  ELEMENT(Label, lb_coinMiefei);
  ELEMENT(Label, lb_goldMiefei);

 public:
  explicit HeroExtractFaceView(const std::function<void(SearchKind)>& enter);

 private:
  void refresh();

  // The timers have to stay below the labels they are given, since members are built in the order
  // of their declaration.
  TimerText coinTime{lb_coinTime, [this] { refresh(); }};
  TimerText goldTime{lb_goldTime, [this] { refresh(); }};
};
