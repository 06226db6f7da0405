#pragma once

#include <string>

#include "engine/scene/Sequence.h"
#include "game/battle/HeadBar.h"
#include "game/ui/DisplayAvatarClip.h"

// A rider's name above the soldiers that he has left.
class BundBattleBar : public HeadBar {
  ELEMENT(Node, img_hpbg);
  ELEMENT(Image, img_hpValue);
  ELEMENT(Node, img_mingzidi);
  ELEMENT(Label, lb_txtName);

 public:
  BundBattleBar(const std::string& name, Color color);

  float hp() const { return hp_; }
  void hp(float share);  // the fill is cut, not pressed together

 private:
  const Picture whole_ = img_hpValue.picture();
  float hp_ = 1;
};

// One who rides in a duel of the leagues. He begins with a full bar, whatever an earlier duel has cost him.
class BundBattleCavalry : public Node {
 public:
  static constexpr auto MAN = "MTongMengZhan", WOMAN = "WTongMengZhan";

  BundBattleCavalry(const std::string& name, Color nameColor, bool isMan, Face facing, double endHp);

  Sequence charge();
  Sequence attack(BundBattleCavalry& enemy);  // six blows, in any order
  void die() { clip_.die(); }
  void hold() { clip_.hold(); }

 private:
  void beenAttack(int type);

  const float endHp_;
  DisplayAvatarClip& clip_;
  BundBattleBar& bar_;
};
