#pragma once

#include <algorithm>
#include <vector>

#include "game/hero/HeroInfo.h"

// Who stands at a point of whatever map, and how strong in number. The line-up shows them so, and so they
// fight.
struct PointEnemy {
  const HeroInfo& hero;
  int seat = 0;      // 0 to 15
  int soldiers = 0;  // more with each level
  int anger = 0;     // at the start
  size_t place = 0;  // in the point's lists, where his additions stand
};

// Heroes of one id share the additions of the first of them. Storyline and challenges count by the player's
// level, all other maps by that of the point.
template <class Point>
std::vector<PointEnemy> enemiesAt(const Point& point, int level) {
  std::vector<PointEnemy> enemies;
  for (size_t i = 0; i < point.formation.size(); ++i) {
    const HeroInfo* hero = table<HeroInfo>().find(point.generals[i]);
    if (!hero) continue;
    const auto first = std::ranges::find(point.generals, hero->heroId);
    const auto place = static_cast<size_t>(first - point.generals.begin());
    PointEnemy enemy{*hero, point.formation[i], hero->initHp + hero->growthHp * level, 0, place};
    enemy.soldiers += point.addHp[place];
    if constexpr (requires { point.initialAnger; }) enemy.anger = point.initialAnger[place];
    enemies.push_back(enemy);
  }
  return enemies;
}
