#pragma once

#include "game/ui/PictureTip.h"

struct HeroInfo;

// What tips tell of a hero.
class AnyHeroTip : public PictureTip {
 protected:
  static constexpr float INDENT = 14;
  AnyHeroTip() : PictureTip(320) {}

  void tell(const char* caption, const std::string& value, Color color = WHITE);
  void tellOfBattle(const HeroInfo& hero);  // his troops, his skill and the magic weapon that is his alone
};

// Who a hero is, also one whom the player has not won yet.
struct TipHeroIcon : AnyHeroTip {
  explicit TipHeroIcon(int heroId);
};

// The same of somebody to be recruited, and what he waits for.
struct TipRecruitHeroIcon : AnyHeroTip {
  explicit TipRecruitHeroIcon(int heroId);
};
