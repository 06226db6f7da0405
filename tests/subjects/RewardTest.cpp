/*
 * Follows a reward from the server's message or a table to the player's purse, and checks how it
 * is listed on the way. Building a Reward changes nothing; gainReward() is what credits it, unless
 * a new login has come between. During a fight rewards wait in the RewardPool under their type
 * until somebody takes them or the fight is left. The rest compares the lists that are built from
 * an AwardInfo, whose order depends on the function that builds them.
 */
#include "game/award/AwardItemInfo.h"
#include "game/award/AwardModel.h"
#include "game/award/RewardVo.h"
#include "game/battle/FightModel.h"
#include "game/hero/HeroMaterialInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Awards.h"
#include "proto/player.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class RewardTest : public Playing {
 protected:
  RewardTest() {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});  // their panels open
    // A start other than 0 shows whether a reward was added or merely written over the coins.
    user.coin = 1000;
  }

  UserVo& user = model<UserModel>().userVo;

  // It may close in the same step, since its pictures are missing here.
  bool opensPanel(const msg::PropertiesResMsg& gain) {
    bool opens = false;
    handle(gain);
    stage.steadyClock().after(stage.root(), 0ms, [&] { opens = isOpen(REWARD); });
    stage.step();
    return opens;
  }
  static AwardInfo coins(int amount) {
    AwardInfo award;
    award.coin = amount;
    return award;
  }
};

}  // namespace

TEST_F(RewardTest, isThePlayersWhenHeTakesIt) {
  // The reward is listed with its 500 coins while the purse still holds 1000.
  const Reward reward = ordinaryReward(coins(500));
  ASSERT_EQ(reward->awardItemList.size(), 1);
  EXPECT_EQ(reward->awardItemList[0].number, 500);
  EXPECT_EQ(user.coin, 1000);
  gainReward(*reward);
  EXPECT_EQ(user.coin, 1500);
}

TEST_F(RewardTest, thatANewLoginHasToldIsNotAddedAgain) {
  const Reward reward = ordinaryReward(coins(500));
  user.coin = 1500;
  // The reward was built before this login, and the 1500 coins told by it already contain the 500.
  // Adding them again would make 2000.
  model<UserModel>().loginOk();
  gainReward(*reward);
  EXPECT_EQ(user.coin, 1500);
}

TEST_F(RewardTest, waitsForTheEndOfAFightOfItsKind) {
  model<FightModel>().enter({});
  msg::PropertiesResMsg gain;
  gain.set_coin(500);
  gain.set_type(AwardShowType::BoardGame);
  handle(gain);
  stage.step();
  RewardPool& pool = model<RewardPool>();
  EXPECT_EQ(user.coin, 1000);
  // Asking for another type gives null and leaves the waiting reward where it is.
  EXPECT_EQ(pool.take(AwardShowType::WorldBoss), nullptr);
  EXPECT_TRUE(pool.isReward(AwardShowType::BoardGame));
  // take() removes the reward from the pool, so it can be credited once; the pool is empty for
  // this type afterwards.
  gainReward(*pool.take(AwardShowType::BoardGame));
  EXPECT_EQ(user.coin, 1500);
  EXPECT_FALSE(pool.isReward(AwardShowType::BoardGame));
}

// What no fight has shown by then is his all the same, and none of the next.
TEST_F(RewardTest, isHandedOutAtTheLatestWhenHeLeavesTheField) {
  msg::PropertiesResMsg gain;
  gain.set_coin(500);
  gain.set_type(AwardShowType::Palace);
  // Entering comes before the message, since it is the fight that holds the reward back. The same
  // message opens its panel directly once the field is left.
  model<FightModel>().enter({});
  handle(gain);
  stage.step();
  EXPECT_FALSE(isOpen(REWARD));
  model<FightModel>().leave();
  EXPECT_TRUE(isOpen(REWARD));
  // Closed first, so that the next check sees a new panel and not this one.
  close(REWARD);
  EXPECT_TRUE(opensPanel(gain)) << "it comes when he is back";
  EXPECT_FALSE(model<RewardPool>().isReward(AwardShowType::Palace));
}

// What finds no room is not even told.
TEST_F(RewardTest, provisionsForAFullGranaryOpenNoEmptyPanel) {
  user.anima = UserVo::MAX_ANIMA;
  msg::PropertiesResMsg gain;
  // The message has a type but no amount, which leaves nothing to list. With 500 coins added, the
  // same message opens the panel.
  gain.set_type(AwardShowType::Panel);
  EXPECT_FALSE(opensPanel(gain));
  gain.set_coin(500);
  EXPECT_TRUE(opensPanel(gain));
}

TEST_F(RewardTest, showsAmountsBeforeItemsAndNoCosts) {
  AwardInfo award = coins(20);
  // A negative amount is a cost and is not listed. Of the three materials below one remains:
  // 999'999 is in no table, and the last has a count of 0.
  award.goldCoin = -5;
  award.strengthenStone = 2;
  award.wuSoul = 20;
  award.exp = 10;
  const int material = table<HeroMaterialInfo>().begin()->id;
  award.heroItems = {{material, 3}, {999'999, 1}, {material, 0}};
  std::vector<std::string> names;
  const Reward reward = ordinaryReward(award);
  for (const ItemShowVo& item : reward->awardItemList) names.push_back(item.name);
  const auto nameOf = [](int kind) { return table<AwardItemInfo>().find(kind)->awardName; };
  EXPECT_THAT(names,
              ElementsAre(nameOf(AwardKind::Exp), nameOf(AwardKind::Coin), nameOf(AwardKind::StrengthenStone),
                          nameOf(AwardKind::WuSoul), table<HeroMaterialInfo>().begin()->name));
}

TEST_F(RewardTest, fixedRewardsHaveAnOrderOfTheirOwn) {
  AwardInfo award = coins(500);
  award.exp = 100;
  award.heroSoul = 1;
  // "0" stands for no item, so it takes no place in the list. The two real pictures come after the
  // coins and before the hero soul.
  award.item1 = "0";
  award.item2 = "Icon_Sword.png";
  award.item3 = "FB_QiXingBaoDao.png";
  std::vector<std::string> pictures, tips;
  for (const ItemShowVo& item : buildAwardItemVoList(award)) pictures.push_back(item.iconRes);
  EXPECT_THAT(pictures, ElementsAre(EasyGet::getAward(AwardKind::Exp).iconRes,
                                    EasyGet::getAward(AwardKind::Coin).iconRes, "Icon_Sword.png",
                                    "FB_QiXingBaoDao.png", EasyGet::getAward(AwardKind::HeroSoul).iconRes));
  // Index 3 is the fourth entry, the second of the two pictures. Its tip counts one piece, while
  // an award asked for without an amount shows its bare name.
  EXPECT_EQ(buildAwardItemVoList(award)[3].getTip(), "七星宝刀：1");
  const std::string coin = table<AwardItemInfo>().find(AwardKind::Coin)->awardName;
  EXPECT_EQ(EasyGet::getAward(AwardKind::Coin, 30).getTip(), coin + "：30");
  EXPECT_EQ(EasyGet::getAward(AwardKind::Coin).getTip(), coin);
}

// Some tables write them as the player has them, others as rewards call them, and some both.
TEST_F(RewardTest, gemFragmentsAndEssenceHaveTwoNames) {
  // The third award gives the same amounts under both names and must still yield two entries, not
  // four. The two functions differ in order: one puts the 3 essences first, the other the 20
  // fragments.
  for (const AwardInfo& award :
       {AwardInfo{.piece1 = 20, .piece2 = 3}, AwardInfo{.gemFragment = 20, .gemEssence = 3},
        AwardInfo{.piece1 = 20, .piece2 = 3, .gemFragment = 20, .gemEssence = 3}}) {
    const std::vector<ItemShowVo> listed = buildAwardItemVoList(award), won = EasyGet::analysisAwards(award);
    EXPECT_THAT(listed, ElementsAre(Field(&ItemShowVo::number, 3), Field(&ItemShowVo::number, 20)));
    EXPECT_THAT(won, ElementsAre(Field(&ItemShowVo::number, 20), Field(&ItemShowVo::number, 3)));
  }
}

TEST_F(RewardTest, giftListsSkipWhatTheyCannotRead) {
  AwardModel& awards = model<AwardModel>();
  // The first entry mixes a zero, which is skipped, with a number written as text, which is read
  // as 25. The second is broken JSON and must not spoil the first. An id that is not in the list
  // gives no amounts.
  awards.setJsonAwardList(1, {R"({"id":7,"coin":0,"exp":"25","testVipLevel":3,"testVipExpired":1})", "{"});
  const auto amounts = awards.getJsonAward(1, 7).amounts;
  ASSERT_EQ(amounts.size(), 2);
  EXPECT_EQ(amounts[0].name, lang("e_active_diaochan11"));
  EXPECT_EQ(amounts[0].amount, 25);
  EXPECT_THAT(amounts[1].name, StartsWith("VIP3"));
  EXPECT_THAT(awards.getJsonAward(1, 8).amounts, IsEmpty());
}
