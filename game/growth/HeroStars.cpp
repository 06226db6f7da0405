/*
 * Works out whether a hero can grow and how far he has come. Each star has a range of training
 * levels in STAR_LEVELS; he trains to the end of his range and then needs materials for the next
 * star. So canTrain and canRise can't both hold for the same hero. The answers are worked out anew
 * from the tables and the player's data at each call.
 */
#include "game/growth/HeroStars.h"

#include <algorithm>

#include "game/core/Bounded.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "proto/GuidActionId.h"

namespace {

constexpr int TOP_LEVEL = STAR_LEVELS.back().last;

// What the levels of each star give together.
constexpr std::array<std::array<double, 4>, 4> FULL_GROWTH = {
    {{1000, 800, 1000, 800}, {2200, 1760, 2200, 1760}, {3600, 2880, 3600, 2880}, {5200, 4160, 5200, 4160}}};

// Of his star; null when nothing leads him further.
const StarLevels* levelsAhead(const HeroVo& hero) {
  // Star 0 shares the first range with star 1; star 2 reads STAR_LEVELS[1].
  const size_t star = std::max(hero.star, 1);
  return getHeroUpStarInfo(hero.id) && star <= STAR_LEVELS.size() ? &STAR_LEVELS[star - 1] : nullptr;
}

bool canRise(const HeroVo& hero) {
  const StarLevels* levels = levelsAhead(hero);
  return levels && hero.trainLevel >= levels->last &&
         std::ranges::all_of(starMaterials(hero), [](const ItemCount& material) {
           return ownedMaterial(material.id) >= material.count;
         });
}

}  // namespace

const HeroUpStarProInfo* getHeroUpStarProInfo(int type, int trainLevel) {
  // The last level and the one before it both lead to the last row.
  const int next = std::min<int>(Bounded(trainLevel) + 1, TOP_LEVEL);
  for (const HeroUpStarProInfo& step : table<HeroUpStarProInfo>())
    if (step.type == type && step.level == next) return &step;
  return nullptr;
}

// A result of 0 can also mean that he has no growth or no such row. canTrain therefore asks
// levelsAhead first.
int trainingCost(const HeroVo& hero) {
  const HeroUpStarInfo* growth = getHeroUpStarInfo(hero.id);
  const HeroUpStarProInfo* next = growth ? getHeroUpStarProInfo(growth->type, hero.trainLevel) : nullptr;
  return next ? next->itemCount : 0;
}

std::vector<ItemCount> starMaterials(const HeroVo& hero) {
  const HeroUpStarInfo* growth = getHeroUpStarInfo(hero.id);
  // The star he has is the index of the cost of the next one.
  return growth ? growth->items[static_cast<size_t>(hero.star)] : Listed<ItemCount>();
}

int64_t ownedMaterial(int material) {
  const auto& materials = user().heroItems;
  const auto known = std::ranges::find(materials, material, &ItemCount::id);
  return known == materials.end() ? 0 : known->count;
}

bool canTrain(const HeroVo& hero) {
  const StarLevels* levels = levelsAhead(hero);
  return levels && hero.trainLevel < levels->last && user().heroSoul >= trainingCost(hero);
}

bool canGrow(const HeroVo& hero) { return canTrain(hero) || canRise(hero); }

bool canSomebodyGrow() {
  return std::ranges::any_of(model<HeroModel>().getUpFormation(),
                             [](const HeroVo* hero) { return canGrow(*hero); });
}

bool canFollowLesson(const HeroVo& hero) {
  const GuideModel& guide = model<GuideModel>();
  // While this lesson runs, being ready for a star doesn't count.
  if (guide.isRunning(GuidActionId::TrainHero)) return canTrain(hero);
  return guide.isRunning(GuidActionId::RaiseHeroStar) && canRise(hero);
}

std::array<double, 4> getPropertyGrowValue(const HeroVo& hero) {
  std::array<double, 4> grown{};
  const HeroUpStarInfo* info = getHeroUpStarInfo(hero.id);
  if (!info) return grown;
  const int star = std::min<int>(hero.star, STAR_LEVELS.size());
  for (const HeroUpStarProInfo& step : table<HeroUpStarProInfo>()) {
    if (step.type != info->type) continue;
    for (int s = 0; s < star; ++s) {
      // Stars behind him count up to the end of their range, his present one only up to
      // trainLevel.
      const int last = s + 1 == star ? hero.trainLevel : STAR_LEVELS[s].last;
      if (step.level < STAR_LEVELS[s].first || step.level > std::min(last, STAR_LEVELS[s].last)) continue;
      const std::array<int, 4> gains = {step.atk, step.dfs, step.mp, step.hp};
      // A full star is worth a quarter. In the second star attack adds up to 2200, so a step of
      // 110 gives 110 / 2200 / 4 = 0.0125.
      for (size_t i = 0; i < gains.size(); ++i) grown[i] += gains[i] / FULL_GROWTH[s][i] / 4;
    }
  }
  return grown;
}
