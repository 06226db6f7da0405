/*
 * Checks that a new value keeps its key's place, a removed key comes back last, and references
 * survive changes to other keys.
 */
#include "game/core/OrderedMap.h"

#include <gmock/gmock.h>

#include <string>

TEST(OrderedMap, keepsTheOrderInWhichKeysCame) {
  OrderedMap<int, std::string> map;
  map.put(3, "a");
  const std::string& stays = map.put(1, "b");
  map.put(2, "c");
  map.put(3, "d");
  map.remove(2);
  map.put(2, "e");
  std::string values;
  for (const auto& [key, value] : map) values += std::to_string(key) + value;
  EXPECT_EQ(values, "3d1b2e");
  EXPECT_EQ(map.find(1), &stays);
  EXPECT_EQ(map.find(9), nullptr);
}
