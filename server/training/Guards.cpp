#include "server/training/Guards.h"

#include <algorithm>

#include "server/battle/Armies.h"

Guards::Guards(std::vector<int> heroes, int level)
    : level(level), generals(std::move(heroes)), formation(seatsOfGuards(level)) {
  const size_t count = std::min(generals.size(), formation.size());
  generals.resize(count);
  formation.resize(count);
}

// Until they are grown they strike harder, since players are further than their level by then; later again,
// since players have magic weapons of their own.
Army Guards::army(int point) const {
  constexpr int GROWN = 38, OLD = 50;
  Army army = armyOf(point, enemiesAt(*this, level), level);
  army.vigour = 1.03 + 0.11 * std::clamp(GROWN - level, 0, 10) + 0.005 * std::max(0, level - OLD);
  return army;
}
