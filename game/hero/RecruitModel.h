#pragma once

#include <functional>
#include <set>
#include <vector>

#include "game/core/Model.h"
#include "game/hero/RecruitHeroInfo.h"
#include "proto/Heroes.h"

struct RecruitComplete {
  int heroId;
};
struct LeaveComplete {
  int heroId;
};

// Somebody who can be recruited, as the player finds him.
struct RecruitHeroVo {
  const RecruitHeroInfo& info;
  int state = 0;               // RecruitState::…
  bool isUpgradeFlag = false;  // he has become another hero: nothing is to be had of him
  bool is(int asked) const { return !isUpgradeFlag && state == asked; }
};

class RecruitModel : public Model {
 public:
  static constexpr int MAXRECRUITHEROS = MOST_HEROES;

  // Those of a tab whom the player's level lets him see. He sees all special ones.
  std::vector<RecruitHeroVo> heroesOf(int quality) const;
  RecruitHeroVo getRecruitHeroVo(const RecruitHeroInfo& hero) const;
  int stateOf(const RecruitHeroInfo& hero) const;
  int squadSize() const;          // with the player's own figure
  bool hasWon(int heroId) const;  // whether he is still there or was dismissed

  std::set<int> left;  // their ids: they can be called back
  std::set<int> upgraded;
};

// Told when somebody has joined the player, or left him.
inline void onSquadChange(const Owner& owner, const std::function<void()>& changed) {
  on<RecruitComplete>(owner, [changed](auto&) { changed(); });
  on<LeaveComplete>(owner, [changed](auto&) { changed(); });
}
