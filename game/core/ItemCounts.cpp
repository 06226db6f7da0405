/*
 * Reads item lists in their two notations and finds or adds counts in them. itemCounts chooses by
 * the first character: a brace means JSON, anything else means pairs. Ids and counts written as
 * text go through Cell, so an unreadable one becomes 0.
 */
#include "game/core/ItemCounts.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/platform/Log.h"
#include "game/core/Cell.h"
#include "game/core/Split.h"

namespace {

using Json = nlohmann::ordered_json;

// The ordered JSON type keeps the items in the order written. Malformed JSON and counts of an
// unfit type throw, which itemCounts catches.
std::vector<ItemCount> fromObject(std::string_view text) {
  std::vector<ItemCount> items;
  const Json object = Json::parse(text);
  for (const auto& [id, count] : object.items())
    items.push_back({Cell(id), count.is_string() ? int(Cell(count.get<std::string>())) : count.get<int>()});
  return items;
}

std::vector<ItemCount> fromPairs(std::string_view text) {
  std::vector<ItemCount> items;
  for (const auto pair : split(text, ';')) {
    const auto colon = pair.find(':');
    // Skips pieces without a colon, such as the empty one after a closing semicolon.
    if (colon == pair.npos) continue;
    items.push_back({Cell(pair.substr(0, colon)), Cell(pair.substr(colon + 1))});
  }
  return items;
}

}  // namespace

// Gives a reference into the vector, so countOf(items, 501) += 2 works for known and new ids
// alike. It holds only until the vector grows again.
int& countOf(std::vector<ItemCount>& items, int id) {
  const auto known = std::ranges::find(items, id, &ItemCount::id);
  return (known == items.end() ? items.emplace_back(ItemCount{id}) : *known).count;
}

std::vector<ItemCount> itemCounts(std::string_view text) {
  if (!text.starts_with('{')) return fromPairs(text);
  try {
    return fromObject(text);
  } catch (const Json::exception& error) {
    trace("unreadable items " + std::string(text) + ": " + error.what());
    return {};
  }
}
