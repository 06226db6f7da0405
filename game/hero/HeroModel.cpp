/*
 * Answers questions about the player's heroes by joining HeroModel's map with the hero table, the
 * user's data and the line-up. The role has no fixed row, so lookups go through getHeroInfo(),
 * which may return null.
 */
#include "game/hero/HeroModel.h"

#include <algorithm>

#include "game/formation/FormationModel.h"
#include "game/formation/LineUpDraft.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "proto/Heroes.h"

const HeroInfo* getHeroInfo(int id) {
  return table<HeroInfo>().find(id == ROLE_HERO ? user().roleHeroId : id);
}

const HeroInfo* HeroVo::baseHeroInfo() const { return getHeroInfo(id); }

std::string HeroVo::roleName() const {
  if (id == ROLE_HERO) return user().name;
  const HeroInfo* info = baseHeroInfo();
  return info ? info->heroName : "";
}

std::string HeroVo::headImageRes() const {
  if (id == ROLE_HERO) return user().faceImgRes();
  const HeroInfo* info = baseHeroInfo();
  return info ? info->headImageRes : "";
}

// His heroes or who of them stands there: either can be told last.
HeroModel::HeroModel() {
  on<LineUpsTold>([this](auto&) { sumUpLineUp(); });
}

// Starts from zero, so it can be run as often as wished. The event and the badges come last, when
// both sums are complete.
void HeroModel::sumUpLineUp() {
  UserVo& user = model<UserModel>().userVo;
  user.fightForce = 0;
  user.firstFightValue = 0;
  for (const HeroVo* hero : getUpFormation()) {
    user.fightForce += hero->combatPower;
    user.firstFightValue += hero->firstValue;
  }
  emit(UpdatePower{});
  refreshBadge(EQUIPMENT);
  refreshBadge(HERO_UP_STAR);
}

std::vector<const HeroVo*> HeroModel::getUpFormation() const {
  std::vector<const HeroVo*> placed;
  for (const auto& [id, hero] : heroes)
    if (model<FormationModel>().isUpFormation(id)) placed.push_back(&hero);
  return placed;
}

std::vector<const HeroVo*> HeroModel::getHeroSort() const {
  std::vector<const HeroVo*> sorted;
  // Purple comes first and other qualities are left out, as are rows with isNotRole 1.
  for (const int quality : {HeroInfo::PURPLE, HeroInfo::BLUE}) {
    const auto first = static_cast<std::ptrdiff_t>(sorted.size());
    for (const auto& [id, hero] : heroes) {
      const HeroInfo* info = hero.baseHeroInfo();
      if (info && info->quality == quality && info->isNotRole != 1) sorted.push_back(&hero);
    }
    // Sorts only what this quality has added: after two purples, the blues are sorted from index 2
    // on. Equals keep the order in which they joined.
    std::stable_sort(sorted.begin() + first, sorted.end(),
                     [](const HeroVo* a, const HeroVo* b) { return a->combatPower > b->combatPower; });
  }
  return sorted;
}

HeroInfoVo HeroModel::countHeroes() const {
  std::vector<int> ids;
  for (const auto& [id, hero] : heroes) ids.push_back(id);
  return ::countHeroes(ids);
}

// The total counts each id given, even one without a row or of quality 1 or 2. Ids of qualities 3,
// 4, 5, 6 and 2 give a total of 5, with 1 blue, 1 purple and 2 special.
HeroInfoVo countHeroes(const std::vector<int>& ids) {
  HeroInfoVo counts{.heroTotal = static_cast<int>(ids.size())};
  for (const int id : ids) {
    const HeroInfo* info = getHeroInfo(id);
    const int quality = info ? info->quality : 0;
    if (quality == HeroInfo::BLUE) ++counts.lanHeroNumber;
    if (quality == HeroInfo::PURPLE) ++counts.ziHeroNumber;
    if (quality == 5 || quality == 6) ++counts.teshuHeroNumber;
  }
  return counts;
}
