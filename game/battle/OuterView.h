#pragma once

#include "game/battle/BattleAttributeManager.h"
#include "game/battle/HeadBar.h"
#include "game/battle/HeroTipVo.h"

// What hangs over a hero's head: his soldiers, his anger, his name and the icons of his states.
class OuterView : public HeadBar {
  ELEMENT(Node, img_hpbg);
  ELEMENT(Node, img_hp2);  // the fill of who has few left
  ELEMENT(Node, img_hpValue);
  ELEMENT(Node, img_mingzidi);
  ELEMENT(Label, lb_txtName);

 public:
  OuterView(const BattleAttributeManager::Fighter& fighter, const HeroTipVo& tip);

  void showHp(int hp);
  void showAnger(int anger);
  void showBuffs(const std::vector<BuffVo>& buffs);

 private:
  void fill(int hp);
  void addPips(int maxAnger);

  const int maxHealth_;
  int hp_;
  bool isLow_ = false;
  std::vector<Node*> pips_;
  Node& icons_;
};
