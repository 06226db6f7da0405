#pragma once

#include <set>

#include "game/battle/BattleAttributeManager.h"
#include "game/ui/View.h"

// What the adviser of an army does for it, and the skill that he casts in each round.
class AnmyadviserMCTip : public View {
  static constexpr auto UI_NAME = "UIBattleArmyadviserTip";
  ELEMENT(Label, lb_txtName);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt4);
  ELEMENT(Label, lb_txt6);
  ELEMENT(Label, lb_txt8);

 public:
  AnmyadviserMCTip(const BattleAttributeManager& fight, const BattleMainArmyadviserMCVo& adviser,
                   const std::set<int>& castRounds);

  std::optional<Rect> extent() const override { return Rect{0, 0, WIDTH, height_}; }

 private:
  static constexpr float WIDTH = 318, EDGE = 8;
  enum Column { Heading = 1, Name, Icon, Description, Used };

  Node& part(int round, Column column);
  void showSkill(int round, const ArmyAdviserSkillInfo& skill);

  float height_ = 100;
};

std::string titleOf(const BattleMainArmyadviserMCVo& adviser);  // "主簿  一星"
