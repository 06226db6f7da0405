/*
 * Turns a player's line-up, a campaign point or a given list of enemies into an army that can
 * fight. A player's heroes get their values from the player, enemies from their troops, their own
 * row and what is added for the point. Both ways end in the same builder, which looks up the
 * troops, the plain blow and the skill. Fighters only point to table rows, so the tables must
 * outlive every army.
 */
#include "server/battle/Armies.h"

#include <algorithm>

#include "game/campaign/PointEnemies.h"
#include "server/hero/Heroes.h"
#include "server/player/Uses.h"

namespace {

constexpr int BLOW_OF_ROLE = 1900;

Fighter fighterOf(const HeroInfo& row, int seat, const HeroValues& values) {
  // Stands in for troops without a row, since harmOf() follows the pointer unchecked. It is static
  // because the fighter keeps its address.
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

// Enemies have what their row says, what is added there, and the gifts of their troops.
Fighter fighterOf(const PointEnemy& enemy, const HeroValues& more) {
  // The sum comes first and the row then overwrites it, so what the troops give to these values is
  // lost. A row with 500 attack and 300 added makes 800, whatever the troops would give. Values
  // not named below keep the sum.
  HeroValues values = valuesOf(table<CorpsInfo>().find(enemy.hero.corpsId));
  values += more;
  values.force = enemy.hero.initForce;
  values.command = enemy.hero.initCommand;
  values.intelligence = enemy.hero.initIntelligence;
  values.attack = enemy.hero.initAttack + more.attack;
  values.defence = enemy.hero.initDefence + more.defence;
  values.magic = enemy.hero.initMagic + more.magic;
  values.troops = enemy.soldiers;
  values.anger = enemy.anger;
  values.initiative = more.initiative;
  return fighterOf(enemy.hero, enemy.seat, values);
}

template <class Point>
Army enemiesOf(const Point& point, int level, HeroValues more) {
  Army army{.owner = std::to_string(point.pointId)};
  // Each enemy brings the whole level of the point, and initiativeOf() adds them up: three enemies
  // at level 40 have 120.
  more.initiative = point.pointLevel;
  for (const PointEnemy& enemy : enemiesAt(point, level)) {
    more.attack = point.addAttack[enemy.place];
    more.defence = point.addDefence[enemy.place];
    more.magic = point.addMagic[enemy.place];
    army.fighters.push_back(fighterOf(enemy, more));
  }
  return army;
}

HeroValues armsOf(int level) {
  constexpr int YOUNG = 20;
  // Each level up to 20 counts 30 and each later one 90. Level 30 gives 600 + 900 = 1500 attack,
  // hence 1200 defence and magic.
  const int attack = 30 * std::min(level, YOUNG) + 90 * std::max(level - YOUNG, 0);
  return {.attack = attack,
          .defence = attack * 4 / 5,
          .magic = attack * 4 / 5,
          .initiative = level,
          .heroic = attack / 10,
          .tenacity = attack / 10};
}

}  // namespace

Army armyOf(const Player& player) {
  Army army{.owner = player.name + "," + player.sex + "," + std::to_string(player.level)};
  const auto lineUp = std::ranges::find(player.lineUps, player.formation, &SavedLineUp::formation);
  if (lineUp == player.lineUps.end()) return army;
  for (const Hero& hero : player.heroes) {
    const auto seat = std::ranges::find(lineUp->seats, hero.id);
    // The seats know the player's own hero as ROLE_HERO, while his row depends on the player, and
    // so does his skill below.
    const HeroInfo* row = table<HeroInfo>().find(hero.id == ROLE_HERO ? player.roleHero : hero.id);
    if (seat == lineUp->seats.end() || !row) continue;
    army.fighters.push_back(
        fighterOf(*row, static_cast<int>(seat - lineUp->seats.begin()), valuesOf(player, hero)));
    if (hero.id == ROLE_HERO) army.fighters.back().skill = table<SkillInfo>().find(player.roleSkill);
  }
  // Otherwise the adviser keeps his default level; at level 0 cast() does nothing.
  if (hasFunction(player, "btn_junshi")) {
    army.adviserLevel = player.adviser.level;
    army.adviserSkills = player.adviser.skills;
  }
  return army;
}

Army armyOf(const StorylinePointInfo& point, int level) {
  return enemiesOf(point, level, {.heroic = point.heroic, .tenacity = point.tenacity});
}

Army armyOf(const ChallengePointInfo& point, int level) { return enemiesOf(point, level, {}); }

Army armyOf(int point, const std::vector<PointEnemy>& enemies, int level) {
  Army army{.owner = std::to_string(point)};
  for (const PointEnemy& enemy : enemies) army.fighters.push_back(fighterOf(enemy, armsOf(level)));
  return army;
}

// Those of the strongest among the points that come next at that level. Some hold a single lord, whom only
// his own table makes strong.
std::vector<int> seatsOfGuards(int level) {
  constexpr int NEXT = 8;
  const auto& points = table<StorylinePointInfo>();
  const auto first = std::ranges::find_if(
      points, [level](const StorylinePointInfo& point) { return point.pointLevel >= level; });
  // The distance is compared before anything is added, so that the end is never passed.
  const auto last = points.end() - first < NEXT ? points.end() : first + NEXT;
  if (first == last) return points.highest().formation;
  // Among equally large formations the earliest point wins.
  return std::ranges::max_element(first, last, {},
                                  [](const StorylinePointInfo& point) { return point.formation.size(); })
      ->formation;
}

// Counts the values and not the soldiers left, so an army that has been through leftOf() keeps its
// power.
int powerOf(const Army& army) {
  int power = 0;
  for (const Fighter& fighter : army.fighters) power += powerOf(fighter.values);
  return power;
}
