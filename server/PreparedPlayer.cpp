/*
 * Turns shortened JSON into a Player. The shorthand is expanded in the JSON itself, first the
 * times and then what heroes wear, so that readPlayer() sees only its own words; tidy() then gives
 * ids and places to the items.
 */
#include "server/PreparedPlayer.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/platform/Time.h"
#include "server/activity/WeeklyTasks.h"
#include "server/item/Items.h"

using nlohmann::json;

namespace {

const std::map<std::string, int64_t> UNITS = {{"min", MINUTE}, {"h", HOUR}, {"d", DAY}};

// "thisHour" is a count of whole hours, not a moment: seven and a half hours after the epoch it is
// 7.
const std::map<std::string, int64_t (*)(int64_t)> TIMES = {
    {"now", [](int64_t time) { return time; }},
    {"today", dateOf},
    {"monday", [](int64_t time) { return mondayOf(dateOf(time)); }},
    {"thisHour", [](int64_t time) { return time / HOUR; }}};

// "-90min", or nothing
int64_t shiftOf(const std::string& text) {
  size_t digits = 0;
  // stoi() takes the sign and the digits, so "-90min" is -90 times MINUTE; at() throws for an
  // unknown unit.
  return text.empty() ? 0 : std::stoi(text, &digits) * UNITS.at(text.substr(digits));
}

void countTimes(json& value) {
  if (value.is_structured())
    for (json& part : value) countTimes(part);
  if (!value.is_string()) return;
  const std::string text = value;
  const std::string word = text.substr(0, text.find_first_of("+-"));
  const auto time = TIMES.find(word);
  // The shift comes before the rounding: "today-1d" is the date of the moment one day ago.
  if (time != TIMES.end()) value = time->second(wallClock() + shiftOf(text.substr(word.size())));
}

// What the heroes wear, as items.
json undress(json& heroes) {
  json items = json::array();
  for (json& hero : heroes) {
    int type = 0;
    for (const json& row : hero.value("wears", json::array())) {
      // Zeros count too, since the position decides: [5, 0, 0, 8] gives type 1 in cell 0 and type
      // 4 in cell 3.
      const int cell = type++;
      if (row != 0)
        items.push_back({{"type", type}, {"row", row}, {"container", hero["id"]}, {"cell", cell}});
    }
    hero.erase("wears");
  }
  return items;
}

void tidy(Player& player) {
  // The highest id must be known before the first new one is given, or a later item could already
  // have it.
  for (Item& item : player.items) player.lastItem = std::max(player.lastItem, item.id);
  for (Item& item : player.items) {
    if (!item.id) item.id = ++player.lastItem;
    if (item.container) continue;
    const auto place = freePlace(player, item.type);
    if (!place) throw std::runtime_error("so many things fit into no bag");
    item.container = place->container;
    item.cell = place->cell;
  }
}

}  // namespace

Player preparedPlayer(std::string_view text) {
  json named = json::parse(text);
  countTimes(named);
  if (named.contains("heroes"))
    for (const json& item : undress(named["heroes"])) named["items"].push_back(item);
  Player player = readPlayer(named.dump(), Unknown::Refused);
  tidy(player);
  return player;
}
