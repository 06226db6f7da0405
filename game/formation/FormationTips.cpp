/*
 * Gathers what a tip tells of a hero of the player or of an enemy. Both ways first fill in what
 * the line-up itself knows, then find the figure in the hero table and let the shared helpers add
 * name, quality, troops and skill. A row that is not found leaves its fields at their defaults and
 * stops nothing else. The player's own role differs, as its figure follows from the lead skill.
 */
#include "game/formation/FormationTips.h"

#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/hero/SkillInfo.h"
#include "game/player/UserModel.h"
#include "proto/Heroes.h"

namespace {

// Zero for most is tested first, so 0 of 0 gives no text. Otherwise 0 of 100 takes formation6, 100
// of 100 formation7, and 50 of 100 formation5 with both numbers.
std::string rageText(int needed, int most) {
  if (most == 0) return "";
  if (needed == 0) return lang("formation6", {{"num", most}});
  if (needed == most) return lang("formation7", {{"num", most}});
  return lang("formation5", {{"num", most}, {"x", needed}});
}

void tellTroops(FormationTipsVo& tips, int corpsId) {
  const CorpsInfo* corps = table<CorpsInfo>().find(corpsId);
  if (!corps) return;
  tips.bingZhong = corps->corpsName;
  tips.bingZhongIde = corps->specialtyDesc;
  tips.bingZhongDes = corps->desc;
  if (const SkillInfo* attack = table<SkillInfo>().find(corps->skillId)) tips.gongjiDes = attack->skillDes;
}

void tellSkill(FormationTipsVo& tips, int skillId, int maxAnger) {
  const SkillInfo* skill = table<SkillInfo>().find(skillId);
  if (!skill) return;
  tips.zhanJi = skill->skillName;
  tips.zhanJiDes = skill->skillDes;
  tips.rage = rageText(skill->maxAngerValue, maxAnger);
}

void tell(FormationTipsVo& tips, const HeroInfo& figure, int skillId) {
  tips.name = figure.heroName;
  tips.quality = figure.quality;
  tellTroops(tips, figure.corpsId);
  tellSkill(tips, skillId, figure.maxAnger);
}

}  // namespace

// A skill without a lead entry falls back to the figure of ROLE_HERO. The result may be null, and
// getHeroTips checks it.
const HeroInfo* figureOfRole(int leadSkill) {
  const HeroAllSkillInfo* lead = getHeroSkillInfo(leadSkill);
  return lead ? getHeroInfo(lead->roleId) : getHeroInfo(ROLE_HERO);
}

FormationTipsVo getHeroTips(const HeroVo& hero) { return getHeroTips(hero, user().roleSkillId); }

FormationTipsVo getHeroTips(const HeroVo& hero, int leadSkill) {
  // The role may come under either id, the general one or that of its present figure.
  const bool isRole = hero.id == ROLE_HERO || hero.id == user().roleHeroId;
  FormationTipsVo tips{.level = user().level, .star = hero.star, .bingLi = hero.hp, .nuQi = hero.initRage};
  tips.headImageRes = isRole ? user().faceImgRes() : hero.headImageRes();
  const HeroInfo* figure = isRole ? figureOfRole(leadSkill) : hero.baseHeroInfo();
  if (!figure) return tips;
  tell(tips, *figure, isRole ? leadSkill : figure->skillId);
  // Has to follow tell, which has just written the figure's name.
  if (isRole) tips.name = user().name;
  // A hero without troops of his own yet shows those that his figure starts with.
  if (!hero.hp) tips.bingLi = figure->initHp;
  return tips;
}

FormationTipsVo getEnemyTips(const FormationVo& enemy, int level) {
  FormationTipsVo tips{.level = level, .bingLi = enemy.hp, .nuQi = enemy.nuQi};
  const HeroInfo* figure = getHeroInfo(enemy.heroId);
  if (!figure) return tips;
  tips.headImageRes = figure->headImageRes;
  // An enemy with the same figure as the player's role is told with the player's saved lead skill.
  tell(tips, *figure, enemy.heroId == user().roleHeroId ? user().roleSkillId : figure->skillId);
  return tips;
}
