/*
 * Sets up the armies for a fight, from a player's saved line-up or from the enemies who hold a
 * point. Both ways work out a hero's values first and then hand them with his table row to
 * fighterOf(), which adds troops, blow and skill. The power of an army is the sum over its
 * fighters' values.
 */
#include "server/Armies.h"

#include <algorithm>

#include "game/campaign/PointEnemies.h"
#include "server/Heroes.h"
#include "server/Uses.h"

namespace {

constexpr int BLOW_OF_ROLE = 1900;

Fighter fighterOf(const HeroInfo& row, int seat, const HeroValues& values) {
  // Stands in for an unknown corps, so troops is never null. It is static because the fighter
  // keeps its address.
  static const CorpsInfo none;
  const CorpsInfo* troops = table<CorpsInfo>().find(row.corpsId);
  if (!troops) troops = &none;
  return {.id = row.heroId,
          .seat = seat,
          .values = values,
          .troops = troops,
          .blow = table<SkillInfo>().find(row.isNotRole ? BLOW_OF_ROLE : troops->skillId),
          .skill = table<SkillInfo>().find(row.skillId),
          .maxAnger = row.maxAnger,
          .soldiers = values.troops,
          .anger = values.anger};
}

// Enemies have what their row and the point say, and the gifts of their troops.
template <class Point>
Army enemiesOf(const Point& point, int level, const HeroValues& shared) {
  Army army{.owner = std::to_string(point.pointId)};
  for (const PointEnemy& enemy : enemiesAt(point, level)) {
    // The order matters: the gifts of the troops and the shared values come first, then the
    // assignments below replace their fields. What they do not name, such as heroic and tenacity,
    // keeps the sum.
    HeroValues values = valuesOf(table<CorpsInfo>().find(enemy.hero.corpsId));
    values += shared;
    values.force = enemy.hero.initForce;
    values.command = enemy.hero.initCommand;
    values.intelligence = enemy.hero.initIntelligence;
    // The point's additions go by the enemy's place, not by his seat: 100 in the row and 20 at his
    // place make 120.
    values.attack = enemy.hero.initAttack + point.addAttack[enemy.place];
    values.defence = enemy.hero.initDefence + point.addDefence[enemy.place];
    values.magic = enemy.hero.initMagic + point.addMagic[enemy.place];
    values.troops = enemy.soldiers;
    values.anger = enemy.anger;
    values.initiative = point.pointLevel;
    army.fighters.push_back(fighterOf(enemy.hero, enemy.seat, values));
  }
  return army;
}

}  // namespace

Army armyOf(const Player& player) {
  Army army{.owner = player.name + "," + player.sex + "," + std::to_string(player.level)};
  // Without a saved line-up for the current formation the army stays empty, and the adviser is
  // missing too.
  const auto lineUp = std::ranges::find(player.lineUps, player.formation, &SavedLineUp::formation);
  if (lineUp == player.lineUps.end()) return army;
  for (const Hero& hero : player.heroes) {
    // The index in seats is the seat: an id found at index 2 fights on seat 2. Fighters are listed
    // in the order of player.heroes, however.
    const auto seat = std::ranges::find(lineUp->seats, hero.id);
    const HeroInfo* row = table<HeroInfo>().find(hero.id == ROLE_HERO ? player.roleHero : hero.id);
    if (seat == lineUp->seats.end() || !row) continue;
    army.fighters.push_back(
        fighterOf(*row, static_cast<int>(seat - lineUp->seats.begin()), valuesOf(player, hero)));
    // The player's own figure borrows the row of roleHero, which brings that row's id and skill.
    // Both are put right here.
    if (hero.id != ROLE_HERO) continue;
    army.fighters.back().id = ROLE_HERO;
    army.fighters.back().skill = table<SkillInfo>().find(player.roleSkill);
  }
  if (hasFunction(player, "btn_junshi")) {
    army.adviserLevel = player.adviser.level;
    army.adviserSkills = player.adviser.skills;
  }
  return army;
}

Army armyOf(const StorylinePointInfo& point, int level) {
  // Only storyline points give heroic and tenacity to all their enemies; challenge points pass
  // nothing to share.
  return enemiesOf(point, level, {.heroic = point.heroic, .tenacity = point.tenacity});
}

Army armyOf(const ChallengePointInfo& point, int level) { return enemiesOf(point, level, {}); }

// An army without fighters has power 0, and the adviser is not counted.
int powerOf(const Army& army) {
  int power = 0;
  for (const Fighter& fighter : army.fighters) power += powerOf(fighter.values);
  return power;
}
