#pragma once

#include "game/formation/FormationTips.h"
#include "game/ui/Tips.h"

// Somebody who stands in a line-up, or one line of text.
struct FormationTip : BaseTip {
  explicit FormationTip(const FormationTipsVo& unit);
  explicit FormationTip(const std::string& text);
};

// All values of a hero of the player.
struct FormationAttributeTip : BaseTip {
  explicit FormationAttributeTip(int heroId);
};

struct ZhenFaTip : BaseTip {
  explicit ZhenFaTip(int formation);
};

struct SkillTip : BaseTip {  // of a lead skill
  explicit SkillTip(int skillId);
};
