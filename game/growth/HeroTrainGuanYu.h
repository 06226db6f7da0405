#pragma once

#include "game/ui/View.h"

// The three lines in which Guan Yu trains once his quests are done. Each leads to its fifty levels.
class HeroTrainGuanYu : public View {
  static constexpr auto UI_NAME = "UIHeroTrainGuanyu";
  ELEMENT(Button, btn_dibutton1);
  ELEMENT(Button, btn_dibutton2);
  ELEMENT(Button, btn_dibutton3);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt3);
  ELEMENT(Label, lb_txt33);

 public:
  HeroTrainGuanYu();

 private:
  void refresh();
};

std::unique_ptr<Node> makeGuanYu(const Rect& place);  // his picture, which no layout has
std::string lineLevel(int line);                      // as "12/50"
