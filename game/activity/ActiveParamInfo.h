#pragma once

#include "game/core/ItemCounts.h"
#include "game/core/Table.h"

// What a page of the activity centre offers; its key is the activity and a word, "20131004levelaward".
struct ActiveParamInfo : Row {
  static constexpr auto TABLE = "activeParam";
  std::string id = column("id");
  Listed<std::string> values = column("param_value");
  Listed<std::string> counts = column("param_count");
};

// "1:100000", as some rows write a kind of thing and how much of it.
inline ItemCount countIn(const std::string& text) {
  const std::vector<ItemCount> counts = itemCounts(text);
  return counts.empty() ? ItemCount() : counts.front();
}
