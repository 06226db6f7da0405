// Stands in for the effects of skills until they are built.
#include "game/battle/BattleSceneView.h"
#include "game/battle/FightModel.h"
#include "game/battle/SkillEffect.h"
#include "game/ui/Effects.h"

// A weak definition gives way to an ordinary one of the same function when the program is linked,
// so both can be there without a clash.
#define UNTIL_BUILT __attribute__((weak))

UNTIL_BUILT bool isSkillEffectOpen() { return false; }
UNTIL_BUILT void openSkillEffect(bool) {}
// Only ids from 1 to 9999 are looked up; for the rest there is no effect.
UNTIL_BUILT const EffectInfo* getEffectInfo(const SkillInfo& skill) {
  return skill.skillEffectID > 0 && skill.skillEffectID < 10000
             ? table<EffectInfo>().find(skill.skillEffectID)
             : nullptr;
}
UNTIL_BUILT Sequence playSkillEffect(BattleSceneView&, Blow, std::function<void()>) { co_return; }
UNTIL_BUILT void addCommonHit(AvatarView&, const SkillInfo&) {}
UNTIL_BUILT Sequence playCommanderSkill(BattleSceneView&, CommanderVo, std::function<void()>) { co_return; }

// Besides the clips of the buffs, each hero adds the pack of his own model, seen from the side
// that his camp faces.
UNTIL_BUILT std::vector<std::string> battlePacks(const BattleResList& fight) {
  std::vector<std::string> packs{battleMovie("BUFFNuing")};
  for (const std::string& clip : getBufferMovUrl()) packs.push_back(battleMovie(clip));
  for (const BattleHeroVo& hero : fight.heroes)
    packs.push_back(
        avatarPack(setRoleModelRes(fight, hero), hero.at.camp == 1 ? FACE_UP_LEFT : FACE_DOWN_RIGHT));
  return packs;
}
