#include "game/hero/HeroExtractModel.h"

#include <utility>

#include "game/core/Countdowns.h"
#include "game/ui/Badges.h"

HeroExtractModel::HeroExtractModel() {
  on<TimeUpdate>([this](auto&) {
    const bool isFree = isCoinFree() || isYuanbaoFree();
    if (std::exchange(wasFree_, isFree) != isFree) refreshBadge(HERO_EXTRACT);
  });
}
