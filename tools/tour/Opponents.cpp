/*
 * Turns a point of the storyline into the fight that FormationModel holds, which has to be done
 * before the line-up for it is opened.
 */
#include "tools/tour/Opponents.h"

#include "game/campaign/PointEnemies.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/formation/FormationModel.h"
#include "game/player/UserModel.h"
#include "proto/Battle.h"

void meet(int map, int point) {
  const StorylinePointInfo& info = *table<StorylinePointInfo>().find(point);
  Fight fight{.type = BattleType::Storyline,
              .stronghold = point,
              .mapId = map,
              .strongholdName = info.pointName,
              .pointLevel = info.pointLevel};
  // Who stands there depends on the player's level at this moment. Seats are shifted by one: seat
  // 0 becomes position 1.
  for (const PointEnemy& enemy : enemiesAt(info, user().level))
    fight.enemies.push_back(
        {.heroId = enemy.hero.heroId, .position = enemy.seat + 1, .hp = enemy.soldiers, .nuQi = enemy.anger});
  model<FormationModel>().fight = std::move(fight);
}
