#pragma once

#include <cstdlib>
#include <vector>

// The seats that a skill covers around its target. Both sides number them from 1 to 16, in rows of four: the
// front row first, and seat n + 4 stands behind seat n. The server reckons with the same sets, so this knows
// no client.

// SkillInfo::effectScope
namespace SkillScope {
enum {
  Single = 1,
  Cross = 2,
  Row = 3,
  Column = 4,
  All = 5,
  NineSquare = 6,
  LargeNineSquare = 7,  // the same seats
  Through = 8,
  X = 9,
  AllOthers = 10,  // everybody but the actor, whom the caller leaves out
};
}

// SkillInfo::effectObject
namespace SkillSide {
enum { Own = 1, Other = 2 };
}

inline bool covers(int scope, int target, int seat) {
  const int rows = (seat - 1) / 4 - (target - 1) / 4, columns = std::abs((seat - 1) % 4 - (target - 1) % 4);
  switch (scope) {
    case SkillScope::Single:
      return seat == target;
    case SkillScope::Cross:
      return std::abs(rows) + columns <= 1;
    case SkillScope::Row:
      return rows == 0;
    case SkillScope::Column:
      return columns == 0;
    case SkillScope::All:
    case SkillScope::AllOthers:
      return true;
    case SkillScope::NineSquare:
    case SkillScope::LargeNineSquare:
      return std::abs(rows) <= 1 && columns <= 1;
    case SkillScope::Through:
      return columns == 0 && (rows == 0 || rows == 1);
    case SkillScope::X:
      return std::abs(rows) == columns && columns <= 1;
  }
  return false;
}

// In ascending order; an X begins with its target. The target is counted from 0, as messages count. Of
// AllOthers nothing is told before the fight.
inline std::vector<int> getSkillScope(int scope, int target) {
  std::vector<int> seats;
  if (scope == SkillScope::AllOthers) return seats;
  if (scope == SkillScope::X) seats.push_back(target + 1);
  for (int seat = 1; seat <= 16; ++seat)
    if (covers(scope, target + 1, seat) && !(scope == SkillScope::X && seat == target + 1))
      seats.push_back(seat);
  return seats;
}
