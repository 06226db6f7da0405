/*
 * Lets a player of level 40 live three days among twenty neighbours, then checks that he spends
 * time in the named rooms and that no room brings too large a share of coins, gold or purple
 * souls.
 */
#include "tools/march/Month.h"

#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "proto/Awards.h"

// Whoever changes prices or awards may run into this. tools/how-a-month-goes tells more.
TEST(MonthTest, everyRoomIsWorthAVisitAndNoneIsWorthAllOfThem) {
  readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
  auto rooms = together(live({.days = 3, .neighbours = 20, .level = 40}));
  for (const char* name : {"arena", "boss", "robberies", "league", "tournament", "mines", "story",
                           "challenges", "ladder", "merit field", "palace", "board", "treasury"})
    EXPECT_GT(rooms[name].minutes, 0) << name;

  constexpr double MOST = .4;  // in so few days
  for (const int good : {AwardKind::Coin, AwardKind::Gold, AwardKind::PurpleSoul}) {
    int64_t all = 0;
    for (auto& [name, takings] : rooms) all += takings.got[good];
    EXPECT_GT(all, 0) << good;
    for (auto& [name, takings] : rooms) {
      // Only his own share goes unchecked; what he brings is still in the sum.
      if (name == "souls for coins") continue;  // he pays for them
      EXPECT_LT(static_cast<double>(takings.got[good]), MOST * static_cast<double>(all))
          << name << " brings too much of " << good;
    }
  }
}
