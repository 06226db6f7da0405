/*
 * Strips a copy of the player down to his present line-up and writes what is left as JSON. The
 * line-ups are filtered first, since heroes and items are then judged by the seats of the one that
 * remains; without one, none of them stay.
 */
#include "tools/march/Portrait.h"

#include <algorithm>
#include <nlohmann/json.hpp>

using nlohmann::json;

std::string portraitOf(const Player& player) {
  Player army = player;
  std::erase_if(army.lineUps, [&](const SavedLineUp& each) { return each.formation != player.formation; });
  const auto fights = [&](int hero) {
    return !army.lineUps.empty() && std::ranges::count(army.lineUps.front().seats, hero) > 0;
  };
  std::erase_if(army.heroes, [&](const Hero& hero) { return !fights(hero.id); });
  // A copy to search in, since erase_if shifts the items while it asks. Gem 7 in talisman 5 on
  // hero 3 stays if hero 3 fights: 7 leads to 5, and 5 to 3.
  const std::vector<Item> all = army.items;
  std::erase_if(army.items, [&](const Item& item) {
    const auto talisman = std::ranges::find(all, item.container, &Item::id);  // that holds this gem
    return !fights(item.container) && (talisman == all.end() || !fights(talisman->container));
  });

  // A part that equals that of a new player is left out, so a missing one means the default.
  const json whole = json::parse(written(army)), nobody = json::parse(written(Player()));
  json portrait;
  for (const char* part : {"name", "sex", "level", "vipLevel", "prestigeLevel", "roleHero", "roleSkill",
                           "functions", "campaign", "heroes", "formation", "lineUps", "moreSeats", "star",
                           "warSouls", "specialHeroes", "adviser", "items"})
    if (whole[part] != nobody[part]) portrait[part] = whole[part];
  return portrait.dump();
}
