/*
 * Turns a gift with seventeen different amounts into the JSON that the award model reads, and
 * checks that each amount comes back with a name.
 */
#include <gmock/gmock.h>

#include "game/award/AwardModel.h"
#include "server/welfare/Gifts.h"
#include "tests/subjects/Playing.h"

namespace {

using namespace testing;

class GiftsToldTest : public Playing {};

}  // namespace

TEST_F(GiftsToldTest, nameAllThatTheyHold) {
  // No number occurs twice, so an amount that is lost or doubled shows. Their order is left open.
  const Purse everything{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17};
  model<AwardModel>().setJsonAwardList(1, {giftTold(5, everything, "大礼包", 98)});
  std::vector<std::string> names;
  std::vector<int> amounts;
  for (const auto& [name, amount] : model<AwardModel>().getJsonAward(1, 5).amounts) {
    names.push_back(name);
    amounts.push_back(amount);
  }
  EXPECT_THAT(names, Each(Not(IsEmpty())));
  EXPECT_THAT(amounts, UnorderedElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17));
}
