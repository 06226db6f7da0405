/*
 * Answers questions about quests and training lines by joining the heroes' progress in the model
 * with the rows of the config tables.
 */
#include "game/growth/HeroTrainModel.h"

#include <algorithm>

#include "game/core/Bounded.h"

namespace {

constexpr int GREAT_STEP = 10;

}  // namespace

const HeroUpgradeQuestInfo* HeroUpgradeVo::nextQuest() const {
  return done < questsList.size() ? table<HeroUpgradeQuestInfo>().find(questsList[done]) : nullptr;
}

// An unknown hero and an untouched line both count as level 0.
int HeroTrainModel::getCurrentLvLine(int heroId, int line) const {
  const HeroTrainVo* hero = heroList.find(heroId);
  if (!hero) return 0;
  const auto level = hero->lines.find(line);
  return level == hero->lines.end() ? 0 : level->second;
}

const HeroTrainProInfo* HeroTrainModel::getNextLvLine(int heroId, int line) const {
  return levelOfLine(line, Bounded(getCurrentLvLine(heroId, line)) + 1);
}

// Integer division finds the next multiple of ten above the current level: 13 gives 20, and 20
// itself gives 30. Past the last row the result is null.
const HeroTrainProInfo* HeroTrainModel::getSpecialUpInfo(int heroId, int line) const {
  return levelOfLine(line, Bounded(getCurrentLvLine(heroId, line) / GREAT_STEP + 1) * GREAT_STEP);
}

std::vector<const HeroTrainProInfo*> getLine(int line) {
  std::vector<const HeroTrainProInfo*> levels;
  for (const HeroTrainProInfo& info : table<HeroTrainProInfo>())
    if (info.id == line) levels.push_back(&info);
  std::ranges::sort(levels, {}, &HeroTrainProInfo::level);
  return levels;
}
