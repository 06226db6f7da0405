/*
 * Refreshes the badge of HERO_EXTRACT when a TimeUpdate finds that isFree() has changed.
 */
#include "game/hero/HeroExtractModel.h"

#include <utility>

#include "game/core/Countdowns.h"
#include "game/ui/Badges.h"

HeroExtractModel::HeroExtractModel() {
  on<TimeUpdate>([this](auto&) {
    const bool isNow = isFree();
    if (std::exchange(wasFree_, isNow) != isNow) refreshBadge(HERO_EXTRACT);
  });
}
