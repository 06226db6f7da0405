#pragma once

#include <array>

#include "game/formation/LineUp.h"
#include "game/hero/SkillInfo.h"

// Whom a skill aims at first. Seats count from 0 here; -1 is nobody. The line-up screen foretells by it what
// the server decides by it, so it knows no client.
inline int getTarget(const SkillInfo& skill, int attacker, const LineUp& defenders) {
  enum { OwnSide = 1 };                                 // SkillInfo::effectObject
  enum { ShortRange = 1, LongRange = 2, BackRow = 3 };  // SkillInfo::attackAimRule
  constexpr std::array FRONT_TO_BACK = {0, 1, 2, 3}, BACK_TO_FRONT = {3, 2, 1, 0};
  // The own lane first, then the nearest.
  constexpr std::array<std::array<int, 4>, 4> LANES = {
      {{0, 1, 2, 3}, {1, 0, 2, 3}, {2, 1, 3, 0}, {3, 2, 1, 0}}};

  const int rule = skill.attackAimRule;
  if (skill.effectObject == OwnSide || rule < ShortRange || rule > BackRow) return -1;
  if (attacker < 0 || attacker >= LineUp::SEATS) return -1;

  const auto& lanes = LANES[attacker % 4];
  const auto& rows = rule == BackRow ? BACK_TO_FRONT : FRONT_TO_BACK;
  for (const int outer : rule == LongRange ? lanes : rows)
    for (const int inner : rule == LongRange ? rows : lanes) {
      const int seat = rule == LongRange ? inner * 4 + outer : outer * 4 + inner;
      if (defenders.seats[seat] > 0) return seat;
    }
  return -1;
}
