/*
 * Feeds sign-in, daily quest, gift, compensation and notice messages to their models and checks
 * what can still be taken and which events are told. `signs` and `quest` build the two messages
 * that are needed most; the rest are made in place. Many tests handle a message twice or send a
 * broken or empty one after a good one, because a model must tell repeats from changes and know
 * when an empty message clears its state.
 */
#include "game/award/AwardModel.h"
#include "game/main/SystemNews.h"
#include "game/ui/Badges.h"
#include "game/welfare/DailyModel.h"
#include "game/welfare/GiftModel.h"
#include "game/welfare/SignModel.h"
#include "proto/Ask.h"
#include "proto/connection.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class WelfareTest : public Playing {
 protected:
  // What the parameters mean depends on `news`. With `success` 0 the message reports a refusal and
  // must leave the model alone.
  static msg::SignInfoResMsg signs(int news, const std::vector<std::string>& params, int success = 1) {
    msg::SignInfoResMsg message;
    message.set_actionid(news);
    message.set_issuccess(success);
    for (const std::string& param : params) message.add_paraminfo(param);
    return message;
  }

  static msg::DailyQuestResMsg quest(const std::vector<std::pair<int, int>>& counts, int finished = 0) {
    msg::DailyQuestResMsg message;
    msg::DailyQuest& quest = *message.add_quests();
    quest.set_questid(1);
    quest.set_isfinish(finished);
    for (const auto& [now, need] : counts) {
      msg::DailyAction& action = *quest.add_actions();
      // The size is read after the action was added, so action ids run from 1.
      action.set_actionid(quest.actions_size());
      action.set_nowcount(now);
      action.set_needcount(need);
    }
    return message;
  }
};

}  // namespace

TEST_F(WelfareTest, signingIn) {
  SignModel& sign = model<SignModel>();
  // The second parameter lists the awards already taken, so of the four, 2 and 4 remain. The last
  // is today's day: with no signed days in the first, day 3 is still open.
  handle(signs(SignNews::State, {"", "1,3", "3"}));
  EXPECT_FALSE(sign.isSign());
  EXPECT_THAT(sign.awardTypeList, ElementsAre(2, 4));
  handle(signs(SignNews::Signed, {"1,2,3"}, 0));
  EXPECT_FALSE(sign.isSign());
  handle(signs(SignNews::Signed, {"1,2,3"}));
  EXPECT_TRUE(sign.isSign());
  EXPECT_FALSE(sign.isSupplySign());
  // Days 1 and 5 are signed and today is 5, so the days between can be made up. Before, 1 to 3
  // were signed without a gap.
  handle(signs(SignNews::State, {"1,5", "", "5"}));
  EXPECT_TRUE(sign.isSupplySign());
  handle(signs(SignNews::AwardTaken, {"", "1,2,3"}));
  EXPECT_THAT(sign.awardTypeList, ElementsAre(4));
  // 1900 is divisible by 100 but not by 400 and is no leap year; 2000 is.
  EXPECT_EQ(getDayNum(2, 1900), 28);
  EXPECT_EQ(getDayNum(2, 2000), 29);
}

TEST_F(WelfareTest, dailyQuestsTellOnlyWhatChanges) {
  note<DailyActionUpdate, DailyQuestUpdate, RefreshBadge>();
  const auto& quests = model<DailyModel>().questV;
  handle(quest({{3, 5}, {1, 5}}));
  // Counted over both actions together: 3 + 1 of 5 + 5 makes 40 percent.
  EXPECT_EQ(quests.find(1)->percent(), 40);
  EXPECT_THAT(heard,
              ElementsAre("DailyActionUpdate", "DailyActionUpdate", "RefreshBadge", "DailyQuestUpdate"));
  heard.clear();
  handle(quest({{3, 5}, {1, 5}}));
  EXPECT_THAT(heard, IsEmpty());
  // Only the finish is new, so no action is told again.
  handle(quest({{3, 5}, {1, 5}}, 1));
  EXPECT_THAT(heard, ElementsAre("RefreshBadge", "DailyQuestUpdate"));
  handle(quest({}, 1));
  EXPECT_EQ(quests.find(1)->percent(), 40) << "it says nothing of what is done";
}

TEST_F(WelfareTest, questsThatShareAnActionAreBothTold) {
  msg::DailyQuestResMsg two = quest({{3, 5}});
  *two.add_quests() = two.quests(0);
  // The copy keeps its action id, so quests 1 and 2 share action 1 with equal counts. The action
  // is already known when the second quest is read, and that must not silence it.
  two.mutable_quests(1)->set_questid(2);
  std::vector<int> told;
  const Owner listener;
  on<DailyQuestUpdate>(listener, [&](const DailyQuestUpdate& update) { told.push_back(update.id); });
  handle(two);
  EXPECT_THAT(told, ElementsAre(1, 2));
}

TEST_F(WelfareTest, aNewDayBeginsItsQuestsAnew) {
  const auto& quests = model<DailyModel>().questV;
  // 6 of 5 would be 120 percent and is held at 100. A lower count afterwards is taken over, since
  // a new day starts from 0.
  handle(quest({{6, 5}}));
  EXPECT_EQ(quests.find(1)->percent(), 100);
  handle(quest({{0, 5}}));
  EXPECT_EQ(quests.find(1)->percent(), 0);
}

TEST_F(WelfareTest, giftsAreBoughtOnce) {
  note<GoldCoinAwardData, GiftReceived>();
  const GiftModel& gifts = model<GiftModel>();
  EXPECT_FALSE(gifts.isCanAward());
  msg::AwardGiftInfoResMsg offers;
  offers.set_type(1);
  // The cost is read from a string as well as from a number would be, and an amount of 0 is left
  // out, so only the coins remain in `amounts`.
  offers.add_awards(R"({"id":3,"name":"大礼包","ybCost":"98","coin":500,"purpleSoul":0})");
  handle(offers);
  EXPECT_TRUE(gifts.isCanAward());
  const auto offer = model<AwardModel>().getJsonAwardList(1).at(0);
  EXPECT_EQ(offer.name, "大礼包");
  EXPECT_EQ(offer.ybCost, 98);
  EXPECT_EQ(offer.amounts.size(), 1);

  msg::GiftResMsg received;
  // Id 3 is the gift on offer, so nothing is left to buy; the entry that is no number is passed
  // over. Broken text later still brings the event.
  received.set_list(R"({"7":[3,"x"]})");
  handle(received);
  EXPECT_FALSE(gifts.isCanAward());
  received.set_list("[");
  handle(received);
  EXPECT_THAT(heard, ElementsAre("GoldCoinAwardData", "GiftReceived", "GiftReceived"));
}

TEST_F(WelfareTest, aCompensationCanBeTakenUntilItIsClosed) {
  msg::CompenInfoResMsg message;
  msg::OneCompen& gift = *message.add_compeninfo();
  gift.set_compenid(4);
  gift.add_param("3:100");
  handle(message);
  EXPECT_TRUE(model<GiftModel>().isReward());
  EXPECT_EQ(model<GiftModel>().backGift->awards[0].count, 100);
  // `gift` is a reference into `message`, so handling the message again sends the closed state.
  // The empty message after it must not bring the reward back.
  gift.set_isclose(1);
  handle(message);
  handle(msg::CompenInfoResMsg());
  EXPECT_FALSE(model<GiftModel>().isReward());
}

TEST_F(WelfareTest, theNewestNoticeComesFirst) {
  msg::NoticeResMsg notices;
  // The last one in the message is the newest and must stand first.
  for (const char* text : {"A", "B", "C"}) notices.add_list()->set_content(text);
  handle(notices);
  const auto& waiting = model<SystemNewsModel>().waiting;
  ASSERT_EQ(waiting.size(), 3);
  EXPECT_EQ(waiting[0].content, "C");
  // An empty list replaces the waiting notices instead of leaving them.
  handle(msg::NoticeResMsg());
  EXPECT_THAT(waiting, IsEmpty());
}
