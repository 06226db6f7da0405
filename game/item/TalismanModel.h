#pragma once

#include "game/hero/HeroModel.h"
#include "proto/RoleHero.h"

// What the talisman screen tells its parts: where the thing under the finger belongs, and which gems would
// fit where it points.
struct ShowLightState {
  static constexpr int TALISMAN = 9;
  int place;  // a hole, 1 to 8, or the talisman's own; 0 nowhere
};
struct SelectGemstoneInBag {
  int hole;  // 0 none
};

// Whose talisman the player looks at, from one visit to the next.
class TalismanModel : public Model {
 public:
  int currentSelectedHeroId() const { return model<HeroModel>().getHeroVo(hero_) ? hero_ : ROLE_HERO; }
  void select(int heroId) { hero_ = heroId; }

 private:
  int hero_ = ROLE_HERO;
};
