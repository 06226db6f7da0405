#pragma once

#include "game/core/Table.h"

// A level of reputation; it may reward a seat of the line-up, a formation or a magic weapon.
struct ReputationLvInfo : Row {
  static constexpr auto TABLE = "prestige";
  static constexpr bool AS_IN_FILE = true;
  int lv = column("lv");    // from 0
  int pre = column("pre");  // all prestige together that it needs
  int rev = column("rev");  // daily salary
  int posNum = column("posNum");
  int formation = column("zf");
  int magicWeapon = column("fb");
};
