#pragma once

#include "game/core/Table.h"

// What a page of the activity centre offers; its key is the activity and a word, "20131004levelaward".
struct ActiveParamInfo : Row {
  static constexpr auto TABLE = "activeParam";
  std::string id = column("id");
  std::vector<std::string> values = column("param_value");
  std::vector<std::string> counts = column("param_count");
};
