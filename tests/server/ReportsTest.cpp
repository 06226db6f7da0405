/*
 * Seven fights of five players are recorded, and only the four that some ranking names are kept.
 */
#include "server/battle/Reports.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Reports, listTheFirstTheWeakestAndTheLatestAndNobodyElse) {
  PointRecords records;
  int number = 0;
  for (const auto& [player, power] : std::initializer_list<std::pair<int64_t, int>>{
           {1, 500}, {2, 300}, {3, 400}, {2, 200}, {4, 900}, {5, 800}, {5, 100}})
    records.add({.player = player, .power = power, .report = std::to_string(++number)});
  const auto numbers = [](const std::vector<const WonFight*>& fights) {
    std::vector<int> numbers;
    for (const WonFight* fight : fights) numbers.push_back(fight->number);
    return numbers;
  };
  EXPECT_EQ(records.first()->player, 1);
  EXPECT_THAT(numbers(records.weakest()), ElementsAre(7, 4));
  // The latest are of different players: fight 6 is passed over, being player 5's like 7. With
  // fights 1 and 4 that makes four kept.
  EXPECT_THAT(numbers(records.latest()), ElementsAre(7, 5));
  EXPECT_EQ(records.fights.size(), 4u);
}
