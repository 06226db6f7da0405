#include "tools/march/Month.h"

#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "proto/Awards.h"

// Whoever changes prices or awards may run into this. tools/month tells more.
TEST(MonthTest, everyRoomIsWorthAVisitAndNoneIsWorthAllOfThem) {
  readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
  const auto rooms = together(live({.days = 7, .neighbours = 40, .level = 40}));
  for (const char* name : {"arena", "boss", "robberies", "league", "tournament", "mines", "story",
                           "challenges", "ladder", "merit field", "palace", "board", "treasury"})
    EXPECT_GT(rooms.at(name).minutes, 0) << name;

  constexpr double MOST = .3;  // in so few days; in thirty it is a quarter
  const std::vector<int> goods[] = {
      {AwardKind::Coin}, {AwardKind::Gold}, {AwardKind::BlueSoul, AwardKind::PurpleSoul}};
  for (const std::vector<int>& kinds : goods) {
    std::map<std::string, double> got;
    double all = 0;
    for (const auto& [name, takings] : rooms)
      for (const int kind : kinds)
        if (const auto amount = takings.got.find(kind); amount != takings.got.end()) {
          got[name] += static_cast<double>(amount->second);
          all += static_cast<double>(amount->second);
        }
    EXPECT_GT(all, 0) << kinds.front();
    for (const auto& [name, amount] : got) EXPECT_LT(amount, MOST * all) << name << " brings too much";
  }
}
