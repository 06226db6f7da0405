#pragma once

#include <array>

#include "game/ui/View.h"

class ArmySkillItem;

// The adviser's skills by the rounds of a battle. The player drags one onto another to swap them.
class ArmySkillView : public View {
  static constexpr auto UI_NAME = "UIArmySkill";

 public:
  ArmySkillView();

 private:
  void refresh();

  std::array<ArmySkillItem*, 5> slots_{};
};
