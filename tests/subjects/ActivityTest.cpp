/*
 * Feeds activity messages to the models and checks what comes of them: which schedule entries
 * remain, which events go out and whether an award is waiting. Tests hand over the server's state
 * through tell or handle, change the player's data directly, then ask isBtnReward or a model. The
 * reward checks read the player's data when asked, so a level set between two checks counts
 * without a new message. Models keep what earlier steps told them until the test ends, so the
 * order of steps matters.
 */
#include "game/activity/ActiveHelp.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/SemActivityModel.h"
#include "game/award/AwardModel.h"
#include "game/core/Format.h"
#include "game/hero/RecruitModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "game/welfare/OnLineModel.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/HeroDeeds.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class ActivityTest : public Playing {
 protected:
  // Parameters go in by position, so their order is part of the state. {} and {""} differ: the
  // first adds no parameter at all, the second adds one without text, and the tests use both.
  void tell(int activeID, const std::vector<std::string>& params) {
    msg::ActiveInfoResMsg message;
    msg::OneActive& state = *message.add_activeinfo();
    state.set_activeid(activeID);
    for (const std::string& param : params) state.add_param(param);
    handle(message);
  }

  ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(ActivityTest, theScheduleLeavesOutWhatStandsOnTheMainScreen) {
  msg::ActiveCsvResMsg schedule;
  // Both entries get the same start time, so the id alone makes the difference: Login is dropped
  // and one entry is left.
  for (const int id : {Activity::Login, Activity::RechargeTiers}) {
    msg::CsvOneRecord& record = *schedule.add_csvactive();
    record.set_activeid(id);
    record.set_starttime("2013/10/21/8");
  }
  handle(schedule);
  EXPECT_EQ(activities.activeInfoHash.size(), 1);
  EXPECT_EQ(activities.activeInfoHash.find(Activity::RechargeTiers)->start_time,
            getTimerFromStr("2013/10/21/8"));
}

TEST_F(ActivityTest, everyStateIsTold) {
  note<UpdateActivity, RefreshBadge>();
  // The comma at the end adds no gift: "1,2," counts as 2 taken.
  tell(Activity::LevelGifts, {"1,2,"});
  EXPECT_THAT(heard, ElementsAre("UpdateActivity", "RefreshBadge"));
  EXPECT_EQ(activities.getActive(Activity::LevelGifts)->taken(), 2);
}

TEST_F(ActivityTest, sevenDays) {
  EXPECT_FALSE(activities.isGet7Award());
  // Days 1 to 3 are taken in each case. Day 4 waits, day 3 is in the list already, and 0 and 8 lie
  // outside the seven days.
  const std::pair<const char*, bool> cases[] = {{"4", true}, {"3", false}, {"0", false}, {"8", false}};
  for (const auto& [today, waits] : cases) {
    tell(Activity::SevenDays, {"1,2,3,", "", today});
    EXPECT_EQ(activities.isGet7Award(), waits) << today;
  }
}

TEST_F(ActivityTest, goalsOfThreeDays) {
  using Type = ThreeDaysType;
  tell(Activity::ThreeDays, {R"({"1":26,"2":4,"3":31,"4":1,"5":15})"});
  EXPECT_THAT(activities.getThreeDayData(1),
              ElementsAre(Type::Gained, Type::Gainable, Type::Failed, Type::Failed));
  EXPECT_THAT(activities.getThreeDayData(2), Each(Type::Gained));
  EXPECT_THAT(activities.getThreeDayData(3),
              ElementsAre(Type::Gainable, Type::Gainable, Type::Gainable, Type::Failed));
  EXPECT_TRUE(isBtnReward(Activity::ThreeDays));
  tell(Activity::ThreeDays, {""});
  EXPECT_EQ(activities.getDayLv(1), 26) << "an empty state changes nothing";
}

TEST_F(ActivityTest, spentGoldEarnsAnAward) {
  tell(Activity::GoldSpent, {"100"});
  EXPECT_FALSE(isBtnReward(Activity::GoldSpent));
  AwardInfo cost;
  // A negative amount is a loss, so this spends 68 gold. No message follows, and the model has to
  // count it on top of the 100 it was told.
  cost.goldCoin = -68;
  model<UserModel>().updateData(cost);
  EXPECT_TRUE(isBtnReward(Activity::GoldSpent));
  // The server's figure replaces the local count. Were 5 added to it, the award would still wait.
  tell(Activity::GoldSpent, {"5"});
  EXPECT_FALSE(isBtnReward(Activity::GoldSpent));
}

TEST_F(ActivityTest, awardsWaitForWhoeverHasWhatTheyAsk) {
  user.level = 9;
  tell(Activity::LevelGifts, {""});
  EXPECT_FALSE(isBtnReward(Activity::LevelGifts));
  user.level = 10;
  EXPECT_TRUE(isBtnReward(Activity::LevelGifts));
  tell(Activity::LevelGifts, {"1,"});
  EXPECT_FALSE(isBtnReward(Activity::LevelGifts));

  user.coin = 100'000;
  tell(Activity::ThreeSteps, {""});
  EXPECT_FALSE(isBtnReward(Activity::ThreeSteps)) << "Wang Yun is missing";
  model<RecruitModel>().left.insert(DiaoChan::Friend);
  EXPECT_TRUE(isBtnReward(Activity::ThreeSteps));
  user.purpleSoul = 5999;
  user.vipLevel = 2;
  user.goldCoin = 5000;
  // With 1 and 2 taken, the third step decides. Souls and gold stay the same between the two
  // checks, so going from VIP 2 to 3 is what opens it.
  tell(Activity::ThreeSteps, {"1,2,"});
  EXPECT_FALSE(isBtnReward(Activity::ThreeSteps));
  user.vipLevel = 3;
  EXPECT_TRUE(isBtnReward(Activity::ThreeSteps));

  user.vipLevel = 7;
  tell(Activity::Vip7Tasks, {});
  EXPECT_FALSE(isBtnReward(Activity::Vip7Tasks)) << "Gongsun Zan is missing";
  model<RecruitModel>().left.insert(ZhaoYun::Friend);
  EXPECT_TRUE(isBtnReward(Activity::Vip7Tasks));
  tell(Activity::Vip7Tasks, {R"({"1":1})"});
  EXPECT_TRUE(isBtnReward(Activity::Vip7Tasks));
  // A claim under 4 ends the waiting although 1 to 3 are not listed, while the claim under 1 left
  // something to collect.
  tell(Activity::Vip7Tasks, {R"({"4":1})"});
  EXPECT_FALSE(isBtnReward(Activity::Vip7Tasks));
  user.vipLevel = 0;
  tell(Activity::Vip7Tasks, {});
  EXPECT_TRUE(isBtnReward(Activity::Vip7Tasks)) << "the first deed is done";
  user.vipLevel = 7;
  EXPECT_TRUE(isBtnReward(Activity::VipLevelGifts));
  // These claims come from AwardModel, not from an activity's parameters. Declaring 7 alone is
  // enough, so gifts of lower levels do not keep the badge lit.
  model<AwardModel>().declareGiftsReceived(GiftType::Vip, {7});
  EXPECT_FALSE(isBtnReward(Activity::VipLevelGifts));

  tell(Activity::HolidayRecharge, {R"({"1":500,"2":[2,1]})"});
  EXPECT_TRUE(isBtnReward(Activity::HolidayRecharge));
}

TEST_F(ActivityTest, whoHasTakenNoOnlineAwardYetGetsTheFirst) {
  OnLineModel& online = model<OnLineModel>();
  tell(Activity::OnlineClaimed, {"{}"});
  EXPECT_FALSE(online.isEnd());
  EXPECT_EQ(online.getNowTimeReq(), 5);
  // Both 1 and true count as claimed. With 5 and 10 gone, the next of 5, 10, 20, 30 and 60 is 20.
  tell(Activity::OnlineClaimed, {R"({"5":1,"10":true})"});
  EXPECT_EQ(online.getNowTimeReq(), 20);
  tell(Activity::OnlineClaimed, {R"({"5":1,"10":1,"20":1,"30":1,"60":1})"});
  EXPECT_TRUE(online.isEnd());

  // Key 1 picks the award, counted from 0, so 2 is the one for 20 minutes, or 1200 seconds. Key 2
  // holds the seconds online: 1199 leaves one second, which getNextTime gives as 1000
  // milliseconds.
  tell(Activity::Online, {R"({"1":2,"2":1199})"});
  EXPECT_FALSE(online.isNextGainable());
  EXPECT_EQ(online.getNextTime(), 1000);
  tell(Activity::Online, {R"({"1":2,"2":1200})"});
  EXPECT_TRUE(online.isNextGainable());
  tell(Activity::Online, {});
  EXPECT_EQ(online.nowGainableIndex, 0);
}

TEST_F(ActivityTest, invitationsAddUp) {
  msg::InviteFriendResMsg invitations;
  // The 3 has no value beside it, and such a piece must not spoil the pairs before it.
  invitations.set_bonus("1,1;2,0;3");
  invitations.set_bonusflag(1);
  for (const char* name : {"张飞", "张飞"}) invitations.add_friends(name);
  handle(invitations);
  // States are merged, not replaced: 2 goes from 0 to 2, while 1 keeps what the first message
  // said. The friend's name arrives twice in each message and still counts once.
  invitations.set_bonus("2,2;");
  handle(invitations);
  EXPECT_FALSE(activities.isGetTodayReward);
  EXPECT_THAT(activities.friends, ElementsAre("张飞"));
  EXPECT_EQ(*activities.friendRewardStates.find(1), 1);
  EXPECT_EQ(*activities.friendRewardStates.find(2), 2);
}

TEST_F(ActivityTest, madeUpActivitiesKeepTheirPlace) {
  note<ActivityDataCom, UpdateOneData>();
  msg::NewActiveListResMsg list;
  for (const int64_t number : {5, 6}) list.add_activeinfo()->set_no(number);
  handle(list);
  msg::NewActive changed;
  changed.set_no(5);
  changed.set_name("新春");
  // The empty text yields no award, so three bonuses give two. In "18:1:25" the item id is the
  // last number, 25.
  for (const char* awards : {"2:100", "", "18:1:25,3:7"}) changed.add_bonus()->set_bonusids(awards);
  handle(changed);
  // Hides the fixture's member of the same name, which is another model. Number 5 was changed in
  // place, so there are still two entries and it comes first.
  const auto& activities = model<SemActivityModel>().activities;
  ASSERT_EQ(activities.size(), 2);
  const SemActivityVo& first = activities.begin()->second;
  EXPECT_EQ(first.title, "新春");
  ASSERT_EQ(first.awardList.size(), 2);
  EXPECT_EQ(first.awardList[1].awardInfos[0].itemId, 25);
  EXPECT_THAT(heard, ElementsAre("ActivityDataCom", "UpdateOneData"));
}
