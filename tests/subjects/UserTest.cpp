/*
 * Applies gains and server messages to the user and checks his totals, his level, prices and the
 * events that tell of them. A gain is an `AwardInfo` given to `updateData`; fields left at their
 * defaults change nothing. Gains can be applied late or out of order, so several tests pin down
 * that old news never takes back what newer news has brought.
 */
#include "game/core/ServerTime.h"
#include "game/player/ConsumeInfo.h"
#include "game/player/LvAndExpInfo.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Badges.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class UserTest : public Playing {
 protected:
  // The member hides the function of the same name, hence `::model` here and in the tests. It must
  // stand before `user`, which is bound to a part of it.
  UserModel& model = ::model<UserModel>();
  UserVo& user = model.userVo;
};

// The award carries 30 exp as the gain, and also the level and exp reached by it. On a rise the
// reached values are taken over; if the level is already the user's own, the 30 are added instead.
AwardInfo levelUp(int level, int exp) {
  AwardInfo award;
  award.exp = 30;
  award.currentLv = level;
  award.currentExp = exp;
  return award;
}

}  // namespace

TEST_F(UserTest, largeAmountsAreShownInTenThousands) {
  // 999990 + 20 = 1000010, which is shown as 100 ten thousands with the rest cut off. 99999 is
  // still written out in full.
  user.coin = 999'990;
  AwardInfo award;
  award.coin = 20;
  model.updateData(award);
  EXPECT_EQ(user.coin, 1'000'010);
  EXPECT_EQ(user.getCoin(), "100" + lang("gameWan"));
  user.coin = 99'999;
  EXPECT_EQ(user.getCoin(), "99999");
}

TEST_F(UserTest, provisionsHaveACeiling) {
  // 7990 + 50 would be 8040 and is cut to 8000. The 40 are lost, not remembered, so taking 100
  // leaves 7900.
  user.anima = 7990;
  AwardInfo award;
  award.anima = 50;
  model.updateData(award);
  EXPECT_EQ(user.anima, 8000);
  award.anima = -100;
  model.updateData(award);
  EXPECT_EQ(user.anima, 7900);
}

TEST_F(UserTest, aNewLevelIsToldBeforeTheWholeGain) {
  note<UserChangeLevel, GoldSpent, UserBaseDataChange, GainHeroSoulSuccess>();
  int quarry = 0;  // others follow the level, as far as their subjects are awake
  const Owner reader;
  on<RefreshBadge>(reader, [&quarry](const RefreshBadge& badge) { quarry += badge.module == QUARRY.name; });
  user.level = 10;
  user.exp = 50;
  // Far more exp than the level holds; it must end at the `maxExp` of the new level's row, and not
  // at that of the old one.
  AwardInfo award = levelUp(11, 1 << 30);
  award.generalSoulBlue = 3;
  award.hoe = 1;
  // A negative amount is a payment, and that is what brings `GoldSpent`.
  award.goldCoin = -5;
  model.updateData(award);
  EXPECT_EQ(user.level, 11);
  EXPECT_EQ(user.maxExp, table<LvAndExpInfo>().find(11)->exp);
  EXPECT_EQ(user.exp, user.maxExp);
  EXPECT_EQ(user.blueSoul, 3);
  EXPECT_THAT(heard,
              ElementsAre("UserChangeLevel", "GoldSpent", "UserBaseDataChange", "GainHeroSoulSuccess"));
  // The award brings both a level and a hoe, yet the badge is refreshed once.
  EXPECT_EQ(quarry, 1);
}

TEST_F(UserTest, aGainThatWaitedNeverLowersTheLevel) {
  user.level = 12;
  user.exp = 100;
  // The older level-up is dropped whole, with its 30 exp too. The next one is for level 12 itself,
  // so 100 + 30 = 130 and its 5 is not used.
  model.updateData(levelUp(11, 5));
  EXPECT_EQ(user.level, 12);
  EXPECT_EQ(user.exp, 100);
  model.updateData(levelUp(12, 5));
  EXPECT_EQ(user.exp, 130);
}

TEST_F(UserTest, aRewardThatIsTakenLateNeverLowersThePrestigeLevel) {
  AwardInfo early, late;
  early.prestigeLevel = 3;
  late.prestigeLevel = 4;
  // The empty award comes last to show that an unset prestige level is not read as 0.
  for (const AwardInfo& award : {late, early, AwardInfo()}) model.updateData(award);
  EXPECT_EQ(user.prestigeLevel, 4);
}

// A level-up, a gain after it, and the next level-up: whatever the order, the player ends as the server has
// him.
TEST_F(UserTest, shownGainsAreTakenInAnyOrder) {
  AwardInfo plain;
  plain.exp = 40;
  // Whatever the order, the end is 7 + 40 = 47 at level 12. The first plain gain is older than
  // that level-up and already contained in it; the second is newer and must count even if it was
  // applied first.
  std::vector<AwardInfo> gains = {levelUp(11, 5), plain, levelUp(12, 7), plain};
  for (size_t i = 0; i < gains.size(); ++i) gains[i].number = static_cast<int>(i) + 1;
  // Has to begin sorted, or `next_permutation` would stop before it had gone through all 24
  // orders.
  std::vector<int> order = {0, 1, 2, 3};
  do {
    user.level = 10;
    user.exp = 50;
    // With the old numbers the gains would look older than the level-up of the round before and be
    // left out.
    for (AwardInfo& gain : gains) gain.number += 4;  // they come after those of the last round
    for (const int place : order) model.updateData(gains[place]);
    EXPECT_EQ(user.level, 12);
    EXPECT_EQ(user.exp, 47) << PrintToString(order);
  } while (std::ranges::next_permutation(order).found);
}

TEST_F(UserTest, aLevelWithoutARowKeepsWhatTheLastOneNeeded) {
  user.maxExp = 500;
  model.updateData(levelUp(100'000, 900));
  EXPECT_EQ(user.maxExp, 500);
}

TEST_F(UserTest, starUpMaterialsAddUp) {
  user.heroItems = {{5, 3}};
  AwardInfo award;
  award.heroItems = {{5, 2}, {7, 1}};
  model.updateData(award);
  EXPECT_THAT(user.heroItems, ElementsAre(ItemCount{5, 5}, ItemCount{7, 1}));
  // Adding this to the 5 already there would overflow an int; the count stops at the largest value
  // instead.
  award.heroItems = {{5, std::numeric_limits<int>::max()}};
  model.updateData(award);
  EXPECT_EQ(countOf(user.heroItems, 5), std::numeric_limits<int>::max());
}

TEST(PriceTest, followsTheTiers) {
  const auto tier = [](int region, int price) {
    ConsumeInfo info;
    info.region = region;
    info.consume = price;
    return info;
  };
  // A region is the last use its price holds for, and the tiers may come unsorted. After 1 use, 3
  // more are uses 2, 3 and 4: 10 + 20 + 20 = 50. Beyond the last tier its price goes on: uses 10,
  // 11 and 12 cost 50 each, 150 in all.
  const std::vector<ConsumeInfo> tiers = {tier(10, 50), tier(2, 10), tier(5, 20)}, flat = {tier(0, 20)};
  const struct {
    int used, uses, price;
  } cases[] = {{0, 1, 10}, {1, 3, 50}, {9, 3, 150}, {25, 2, 100}, {0, 0, 0}};
  for (const auto& [used, uses, price] : cases) EXPECT_EQ(priceOf(tiers, used, uses), price) << used;
  EXPECT_EQ(priceOf(flat, 7, 3), 60);
  EXPECT_EQ(priceOf({}, 0, 1), std::nullopt) << "not for sale";
}

TEST_F(UserTest, useCountsRefreshOnlyTheBadgesThatChange) {
  note<ForgeSoulCountChanged, UpdateStateRes, RefreshBadge, VipCountUpData>();
  msg::ConsumeListResMsg uses;
  for (const int func : {VipFunc::ForgeSoul, VipFunc::Salary}) {
    uses.add_list()->set_funcid(func);
    uses.mutable_list()->rbegin()->set_nowcount(1);
  }
  // A tip of 1 switches the hint off; Salary has no tip in the message and keeps its hint.
  uses.add_tips()->set_funcid(VipFunc::MoneyTree);
  uses.mutable_tips(0)->set_tip(1);
  handle(uses);
  EXPECT_THAT(heard,
              ElementsAre("ForgeSoulCountChanged", "UpdateStateRes", "RefreshBadge", "VipCountUpData"));
  EXPECT_FALSE(::model<VipModel>().isHasTips(VipFunc::MoneyTree));
  EXPECT_TRUE(::model<VipModel>().isHasTips(VipFunc::Salary));

  heard.clear();
  // The same counts again: the general updates are still told, but no badge is refreshed.
  handle(uses);
  EXPECT_THAT(heard, ElementsAre("UpdateStateRes", "VipCountUpData"));
}

TEST_F(UserTest, aTrialRaisesTheVipLevelWhileItRuns) {
  setServerTime(wallClock());
  msg::PropertiesResMsg trial;
  trial.set_viplevel(2);
  trial.set_testviplevel(5);
  trial.set_testvipexpired(serverTime() + MINUTE);
  handle(trial);
  EXPECT_EQ(user.vipLevel, 5);
  // One millisecond past the end is enough for the plain VIP level to return, although the message
  // still carries the 5.
  trial.set_testvipexpired(serverTime() - 1);
  handle(trial);
  EXPECT_EQ(user.vipLevel, 2);
}
