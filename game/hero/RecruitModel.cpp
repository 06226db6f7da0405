#include "game/hero/RecruitModel.h"

#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "proto/Numbers.h"

std::vector<RecruitHeroVo> RecruitModel::allHeroes() const {
  std::vector<RecruitHeroVo> heroes;
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
    if (hero.viewLevel <= model<UserModel>().userVo.level)
      heroes.push_back({hero, stateOf(hero), upgraded.contains(hero.heroId)});
  return heroes;
}

int RecruitModel::stateOf(const RecruitHeroInfo& hero) const {
  if (model<HeroModel>().getHeroVo(hero.heroId)) return RecruitState::InSquad;
  if (left.contains(hero.heroId)) return RecruitState::Left;
  const UserModel& user = model<UserModel>();
  const bool isOpen =
      hero.viewLevel <= user.userVo.level && hero.pointId < user.userChallengeVo.challengeMapId;
  return isOpen ? RecruitState::Open : RecruitState::Locked;
}
