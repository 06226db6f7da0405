/*
 * Works out the training ladder from what the server told, and sets up its fights. Levels are
 * computed anew at each call from the chapter list and the current chapter. Enemies come from the
 * tables, corrected by what the last fight left of them.
 */
#include "game/training/TrainingModel.h"

#include <algorithm>

#include "game/campaign/PointEnemies.h"
#include "game/core/Bounded.h"
#include "game/formation/FormationModel.h"
#include "game/training/TrainingPointInfo.h"
#include "game/training/TrainingSceneInfo.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"

std::vector<TrainingLvVo> TrainingModel::lvVos() const {
  using State = TrainingLvVo::State;
  // With the boss next, or the chapter not in the list, this is the end, and every level counts as
  // closed.
  const auto now = isBoss() ? chapterIds.end() : std::ranges::find(chapterIds, nowChapterId);
  std::vector<TrainingLvVo> levels;
  for (auto chapter = chapterIds.begin(); chapter != chapterIds.end(); ++chapter) {
    const int place = static_cast<int>(levels.size());
    // Each chapter is two levels above the one before: from 30 the third has 30 + 2 * 2 = 34, and
    // brings 34 * 34 * 25 = 28900 experience.
    TrainingLvVo level{.id = *chapter, .lvNum = place + 1, .level = Bounded(trainingLv) + 2 * place};
    level.exp = Bounded(level.level) * level.level * 25;
    level.state = chapter < now ? State::Closed : chapter == now ? State::Open : State::Locked;
    if (const auto* info = table<TrainingSceneInfo>().find(*chapter)) {
      level.name = info->name;
      level.resName = info->icon;
    }
    levels.push_back(std::move(level));
  }
  return levels;
}

std::optional<TrainingLvVo> TrainingModel::nowLvVo() const {
  for (TrainingLvVo& level : lvVos())
    if (level.id == nowChapterId) return std::move(level);
  return {};
}

int TrainingModel::nowNodeIndex(int chapterId) const {
  const auto* chapter = table<TrainingSceneInfo>().find(chapterId);
  if (isBoss() || !chapter) return -1;
  const auto point = std::ranges::find(chapter->nodeIds, nowNodeId);
  return point == chapter->nodeIds.end() ? -1 : static_cast<int>(point - chapter->nodeIds.begin());
}

int TrainingModel::getHp(int position) const {
  // No saved enemies means a fresh fight. Once there are some, whoever is missing among them has
  // fallen.
  if (isBoss() || batData.empty()) return -1;
  const auto enemy = std::ranges::find(batData, position, &SavedEnemy::position);
  return enemy == batData.end() ? 0 : enemy->hp;
}

void TrainingModel::battle(int pointId, int level) const {
  constexpr int MAP = 301;
  const auto* point = table<TrainingPointInfo>().find(pointId);
  if (!point) return;
  Fight fight{.type = BattleType::Training,
              .stronghold = pointId,
              .mapId = MAP,
              .strongholdName = point->pointName,
              .pointLevel = level,
              .battleMapUrl = "XL_ZD_YanWuChang.jpg"};
  for (const PointEnemy& enemy : enemiesAt(*point, level)) {
    const int seat = enemy.seat + 1, left = getHp(seat);
    // 0 leaves the enemy out, -1 gives him his full soldiers, and anything else is what he has
    // left.
    if (left)
      fight.enemies.push_back({enemy.hero.heroId, seat, left < 0 ? enemy.soldiers : left, enemy.anger});
  }
  model<FormationModel>().fight = std::move(fight);
  open(ZHENGFA, FormationMode::BeforeBattle);
}
