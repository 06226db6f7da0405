#pragma once

#include "game/battle/SkillImpact.h"

// SkillInfo::trait
namespace SkillTrait {
enum {
  Kills = 1,          // whoever has few soldiers left falls at once
  PassesShields = 2,  // as if there were none
  TakesAnger = 3,     // from whom it strikes
  HealsActor = 4,
};
}

// Skills of heroes, plain attacks of troops and lead skills of the player's role.
struct SkillInfo : SkillImpact {
  static constexpr auto TABLE = "skill";
  int skillId = column("skillId");
  std::string skillName = column("skillName");
  std::string skillDes = column("skillDes");
  int skillEffectID = column("skillEffectID");  // -1 none, to 9999 an EffectInfo, 10001 to 10006 a common hit
  int effectObject = column("effectObject");    // 1 the own side, 2 the other
  int effectScope = column("effectScope");      // the area around the target, 1 to 10
  int attackAimRule = column("attackAimRule");  // 1 nearest row first, 2 own lane first, 3 back row first
  int isNotMove = column("isNotMove");          // 1 moves to the target, 2 stays, 3 springs where it stands
  int isNotName = column("isNotName");          // 1: its name is shown when it is used
  int skillAttack = column("skillAttack");      // which attack action the figure plays
  int maxAngerValue = column("maxAngerValue");  // anger that it needs, 0 for none
  int comAtkedPosition = column("comAtkedPosition");  // common hit: 0 at the head, 1 the body, 2 the feet
  // Our server's alone, as its impact:
  int chance = column("chance");                // percent, that it brings its states or kills at once
  Listed<int> ownStates = column("ownStates");  // of the actor
  int followUp = column("followUp");            // a skill that strikes the same target right after it
  int trait = column("trait");                  // SkillTrait::…
};
