/*
 * Pairs generals with seats one to one: the longer of the two lists is cut to the shorter one's
 * length.
 */
#include "server/Guards.h"

#include <algorithm>

#include "server/Armies.h"

Guards::Guards(std::vector<int> heroes, int level)
    : level(level), generals(std::move(heroes)), formation(seatsOfGuards(level)) {
  const size_t count = std::min(generals.size(), formation.size());
  generals.resize(count);
  formation.resize(count);
}

Army Guards::army(int point) const { return armyOf(point, enemiesAt(*this, level), level); }
