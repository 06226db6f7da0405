#pragma once

#include <algorithm>

#include "game/core/Table.h"

struct ArenaAwardInfo : Row {
  static constexpr auto TABLE = "arenaAward";
  int id = column("id");
  // From and to, or one number for all up to it that no earlier row took.
  Listed<int> rank = column("rank");
  int coin = column("coin");
  int prestige = column("prestige");
  int yuanbao = column("yuanbao");
};

// The best ranks first, in whatever order they were written.
inline std::vector<const ArenaAwardInfo*> getArenaAwards() {
  std::vector<const ArenaAwardInfo*> awards;
  for (const ArenaAwardInfo& award : table<ArenaAwardInfo>()) awards.push_back(&award);
  std::ranges::sort(awards, {}, &ArenaAwardInfo::id);
  return awards;
}

// What a rank brings every evening. Null: nothing.
inline const ArenaAwardInfo* getArenaAward(int rank) {
  for (const ArenaAwardInfo* award : getArenaAwards()) {
    if (award->rank.empty()) continue;
    const int from = award->rank.size() > 1 ? award->rank[0] : 1, to = award->rank.back();
    if (from <= rank && rank <= to) return award;
  }
  return nullptr;
}
