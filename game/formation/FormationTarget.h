#pragma once

#include "game/formation/LineUp.h"
#include "game/hero/SkillInfo.h"

// Whom a skill aims at first. Seats count from 0 here; -1 is nobody. The server decides the battle: this is
// what the line-up screen foretells.
int getTarget(const SkillInfo& skill, int attacker, const LineUp& defenders);
