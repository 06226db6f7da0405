/*
 * Works out what the player can do with each hero of the recruitment table. The state is not
 * stored but derived on every call from the squad, the set of dismissed heroes and the player's
 * progress.
 */
#include "game/hero/RecruitModel.h"

#include <algorithm>

#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "proto/Heroes.h"

std::vector<RecruitHeroVo> RecruitModel::heroesOf(int quality) const {
  const int level = user().level;
  std::vector<RecruitHeroVo> heroes;
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
    if (hero.heroQuality == quality && (quality == RecruitHeroInfo::SPECIAL || hero.viewLevel <= level))
      heroes.push_back(getRecruitHeroVo(hero));
  return heroes;
}

// A special hero stays locked until he is won elsewhere.
RecruitHeroVo RecruitModel::getRecruitHeroVo(const RecruitHeroInfo& hero) const {
  const int state = stateOf(hero);
  const bool isForSale = hero.heroQuality != RecruitHeroInfo::SPECIAL;
  // Only Open is turned into Locked for a special hero; once he is in the squad or dismissed, his
  // state stands.
  return {hero, state == RecruitState::Open && !isForSale ? RecruitState::Locked : state,
          upgraded.contains(hero.heroId)};
}

int RecruitModel::stateOf(const RecruitHeroInfo& hero) const {
  // The order matters: a hero who was won stays InSquad or Left, whatever level and map say.
  if (model<HeroModel>().getHeroVo(hero.heroId)) return RecruitState::InSquad;
  if (left.contains(hero.heroId)) return RecruitState::Left;
  const UserModel& user = model<UserModel>();
  // The map must lie behind the player: at challengeMapId 12, pointId 11 is passed and 12 is not.
  const bool isOpen =
      hero.viewLevel <= user.userVo.level && hero.pointId < user.userChallengeVo.challengeMapId;
  return isOpen ? RecruitState::Open : RecruitState::Locked;
}

int RecruitModel::squadSize() const {
  const auto isHere = [this](const RecruitHeroInfo& hero) { return stateOf(hero) == RecruitState::InSquad; };
  return 1 + static_cast<int>(std::ranges::count_if(table<RecruitHeroInfo>(), isHere));
}

bool RecruitModel::hasWon(int heroId) const {
  return model<HeroModel>().getHeroVo(heroId) || left.contains(heroId);
}
