#pragma once

#include <string_view>
#include <vector>

struct ItemCount {
  int id = 0;
  int count = 0;
  bool operator==(const ItemCount&) const = default;
};

int& countOf(std::vector<ItemCount>& items, int id);  // a new one joins them at their end

// Items as tables and messages write them: {"501":2,"502":1} or 501:2;502:1.
// What cannot be read is an empty list and a line in the log.
std::vector<ItemCount> itemCounts(std::string_view text);
