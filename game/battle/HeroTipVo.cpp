/*
 * Works out the name, head, colour and level under which a hero is shown, from the kind of fight
 * and his camp.
 */
#include "game/battle/HeroTipVo.h"

#include "game/battle/FightModel.h"
#include "game/core/QualityColor.h"
#include "game/player/UserModel.h"
#include "proto/Battle.h"

namespace {

int levelOf(const BattleResList& fight, int camp) {
  if (isBetweenPlayers(fight.battleType)) return fight.side(camp).level;
  if (camp == 1) return fight.isReport ? fight.mine.level : user().level;
  // Only a WorldBoss brings its own level; other enemies take that of the place.
  return fight.battleType == BattleType::WorldBoss ? fight.enemy.level : fight.place.pointLevel;
}

}  // namespace

HeroTipVo setHeroTipVo(const BattleResList& fight, const BattleHeroVo& hero) {
  const int camp = hero.at.camp;
  HeroTipVo tip{.level = levelOf(fight, camp)};
  if (!hero.heroInfo) return tip;
  tip.color = getHeroColor(hero.heroInfo->quality);
  tip.heroName = hero.heroInfo->heroName;
  tip.headImageRes = hero.heroInfo->headImageRes;
  // An enemy's role keeps the name and head of its table row unless a player stands behind it.
  if (hero.isRole() && (camp == 1 || isBetweenPlayers(fight.battleType))) {
    const BattleResultVo& player = fight.side(camp);
    tip.heroName = player.name;
    tip.headImageRes = player.sex == "m" ? "Face_MZhanShi.png" : "Face_WZhanShi.png";
  }
  return tip;
}
