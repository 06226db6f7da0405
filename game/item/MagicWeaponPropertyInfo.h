#pragma once

#include <algorithm>

#include "game/core/Table.h"

// Types 1 to 9 are amounts, 10 to 16 passive effects in grades, 17 is the kind of troops.
struct MagicWeaponPropertyInfo : Row {
  static constexpr auto TABLE = "magicWeaponProperty";
  static int grades() {  // ours has five, others may have more
    const auto isOfGrade = [](std::string_view column) { return column.starts_with("des"); };
    static const auto count = std::ranges::count_if(Sheet(TABLE).unread(), isOfGrade);
    return static_cast<int>(count);
  }
  int id = column("id");
  std::string name = column("name");
  std::string title = column("title");
  Listed<std::string> levels = columns("level", grades());  // of an amount: its caption first
  Listed<std::string> descriptions = columns("des", grades());
  std::string unit = column("unit");  // of an amount
  // Our server's alone: the numbers in these descriptions.
  Listed<int> values = columns<int>("value", grades());
};
