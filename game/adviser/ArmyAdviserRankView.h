#pragma once

#include "game/adviser/ArmyAdviserModel.h"
#include "game/ui/ExpBar.h"
#include "game/ui/View.h"

// Study with the adviser: the stars of his title, his way to the next one, and the two ways to go on, each so
// often a day.
class ArmyAdviserRankView : public View {
  static constexpr auto UI_NAME = "UIArmyAdviser";
  ELEMENT(Node, img_daojudk);  // pale words lie on this ground
  ELEMENT(Node, img_zidi);
  ELEMENT(Node, img_zidi1);
  ELEMENT(Node, img_ydcjtubutton);
  ELEMENT(Node, img_gjydtubutton);
  ELEMENT(Node, con_xingxingdi);
  ELEMENT(Node, con_xingxing);
  ELEMENT(Node, con_exp);
  ELEMENT(Label, readLab);
  ELEMENT(Label, commonCount);
  ELEMENT(Label, canjuanLab);
  ELEMENT(Node, img_jrsycszi);
  ELEMENT(Button, btn_yueducjbutton);
  ELEMENT(Label, readLabs);
  ELEMENT(Label, goldCount);
  ELEMENT(Node, img_jrsycszi1);
  ELEMENT(Button, btn_gaojiydbutton);

 public:
  ArmyAdviserRankView();

 private:
  void teach();

  void recount();
  void studyForPages();
  void studyForGold();

  void update();
  void showGain(const ArmyAdviserOfferVo& gain);
  void showStars(int count);
  Node& addStar(int place);
  void flyIn(int place);
  void flash(Point middle);

  ExpBar& expBar_ = con_exp.add<ExpBar>();
  ArmyAdviserVo shown_;
};
