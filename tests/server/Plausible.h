/*
 * Checks a player's record against the game's tables: experience, opened functions, the places of
 * his things and his line-up. Most checks let the others go on, so one run shows several faults,
 * each under the player's name.
 */
#pragma once

#include <gmock/gmock.h>

#include <set>

#include "game/campaign/StorylineMapInfo.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/item/EquipInfo.h"
#include "game/player/LvAndExpInfo.h"
#include "proto/Items.h"
#include "server/battle/Armies.h"
#include "server/formation/LineUps.h"

// That somebody could have come so far by playing. Whoever changes the tables, or players by hand, learns
// here what no longer fits.
inline void expectPlausible(const Player& player) {
  SCOPED_TRACE(player.name);
  EXPECT_LT(player.exp, table<LvAndExpInfo>().find(player.level)->exp);
  std::vector<int> opened;
  // Collects what the points before his present one have opened, comparing the map first and then
  // the point. The order counts too, as the lists must be equal.
  for (const StorylineMapInfo& map : table<StorylineMapInfo>())
    for (const int point : map.allPoint)
      if (std::pair(map.mapId, point) < std::pair(player.campaign.map, player.campaign.point))
        std::ranges::copy(table<StorylinePointInfo>().find(point)->openFunctionId,
                          std::back_inserter(opened));
  EXPECT_EQ(player.functions, opened);

  std::set<int> holders = {Bag::Equip, Bag::Talisman, Bag::Gem};
  for (const Hero& hero : player.heroes) EXPECT_TRUE(holders.insert(hero.id).second) << "twice: " << hero.id;
  // Talismans hold things themselves. They are gathered before the loop below, since a thing may
  // stand in the list ahead of its talisman.
  for (const Item& item : player.items)
    if (item.type == ItemType::Talisman) holders.insert(item.id);
  std::set<std::pair<int, int>> places;
  for (const Item& item : player.items) {
    EXPECT_TRUE(holders.contains(item.container)) << "nobody has it: " << item.row;
    EXPECT_TRUE(places.insert({item.container, item.cell}).second) << "two things in one place: " << item.row;
    const BaseEquipInfo* equip = equipInfo(item.type, item.row);
    EXPECT_TRUE(!equip || equip->level <= player.level) << item.row;
  }

  EXPECT_TRUE(linedUp(player, {})) << "nobody may stand like this";
  const auto lineUp = std::ranges::find(player.lineUps, player.formation, &SavedLineUp::formation);
  // Stops here if there is none, because the seats are read next.
  ASSERT_NE(lineUp, player.lineUps.end());
  // Seats without a hero hold no positive number.
  const auto standing = std::ranges::count_if(lineUp->seats, [](int hero) { return hero > 0; });
  EXPECT_EQ(armyOf(player).fighters.size(), standing);
}
