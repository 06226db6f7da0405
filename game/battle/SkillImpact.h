#pragma once

#include "game/core/Table.h"

// SkillImpact::kind
namespace SkillKind {
enum { None = 0, Weapons = 1, Magic = 2, Heal = 3 };  // None brings states alone
}

// What a skill does to those whom it reaches, be it a hero's or an adviser's. Only our server reckons with
// it, and only our tables have these columns; the skill's sentence says the same.
struct SkillImpact : Row {
  int kind = column("kind");
  int power = column("power");            // percent; of an adviser's heal: of all soldiers
  Listed<int> states = column("states");  // rows of BufferInfo; with a minus: it ends them
};
