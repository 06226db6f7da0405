/*
 * Describes one row of the heroCorps table, where each member fills itself from the column named
 * in its initializer; a hero's corpsId leads to its row, as on the card that prints corpsName.
 */
#pragma once

#include "game/core/Table.h"

// A kind of troops.
struct CorpsInfo : Row {
  static constexpr auto TABLE = "heroCorps";
  // The text must match the table's column name; the member's own name plays no part in the
  // lookup.
  int corpsId = column("corpsId");
  std::string corpsName = column("corpsName");
  std::string headImageRes = column("headImageRes");
  std::string desc = column("desc");
  Listed<std::string> type = column("type");
  Listed<std::string> specialty = column("specialty");
  int skillId = column("skillId");  // its plain attack
  std::string specialtyDesc = column("specialtyDesc");
  int hitValue = column("hitValue");
  int dodgeValue = column("dodgeValue");
  int critValue = column("critValue");
  int noCritValue = column("noCritValue");
  int withstandValue = column("withstandValue");
  int preemptiveValue = column("preemptiveValue");
  int harmValue = column("harmValue");
  int noHarmValue = column("noHarmValue");
};
