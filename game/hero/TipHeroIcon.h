#pragma once

#include "game/ui/PictureTip.h"

struct HeroInfo;

// What tips tell of a hero.
class HeroTip : public PictureTip {
 protected:
  static constexpr float INDENT = 14;
  HeroTip() : PictureTip(320) {}

  void tell(const char* caption, const std::string& value, Color color = WHITE);
  void tellOfBattle(const HeroInfo& hero);  // what troops he leads, and his skill
};

// Who a hero is, also one whom the player has not won yet.
struct TipHeroIcon : HeroTip {
  explicit TipHeroIcon(int heroId);
};

// The same of somebody to be recruited, and what he waits for.
struct TipRecruitHeroIcon : HeroTip {
  explicit TipRecruitHeroIcon(int heroId);
};
