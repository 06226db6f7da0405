/*
 * Checks what the server gives away: signed days, quests, letters, gifts, activities and bought
 * gold. A test writes a player's record as JSON, lets him log in with play(), asks, and reads the
 * answers in order. The login itself sends many of the same message types, so several tests read
 * up to the list of mails before they ask for anything. Most awards are asked for twice, as the
 * second time has to be refused.
 */
#include "engine/platform/Time.h"
#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Palace.h"
#include "proto/player.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/social/Letters.h"
#include "server/welfare/DailyQuests.h"
#include "tests/server/Playing.h"

using testing::ElementsAre;

namespace {

// What the server gives away.
constexpr int WRITE_TO_ME = 99'001;
// A question that exists only in this test: whoever asks it gets an empty letter.
const AnswersAsk writeToMe(WRITE_TO_ME,
                           [](Session& session, const msg::IntReqMsg&) { writeLetter(session, {}); });

class DailyTest : public Playing {
 protected:
  void sign(int action) {
    msg::SignActionReqMsg wish;
    wish.set_actionid(action);
    // The id of the one player here, whose record is players/10001.json.
    wish.set_userid(10001);
    wish.set_param("");
    tom.send(wish);
  }
  // "1/3"; hears of it first.
  std::string progressOf(int action) {
    // Each call uses up one quest message and searches all its quests. The result is empty if none
    // of them contains the action.
    const auto told = tom.hear<msg::DailyQuestResMsg>();
    for (const msg::DailyQuest& quest : told->quests())
      for (const msg::DailyAction& part : quest.actions())
        if (part.actionid() == action)
          return std::to_string(part.nowcount()) + "/" + std::to_string(part.needcount());
    return "";
  }
  void mail(int action, int64_t id) {
    msg::MailActionReqMsg wish;
    wish.set_actionid(action);
    wish.set_id(id);
    wish.set_receiverid(10001);
    tom.send(wish);
  }
};

}  // namespace

TEST_F(DailyTest, theLoginEndsWithTheMails) {
  ASSERT_TRUE(tom.arrive("tom"));
  auto told = tom.hearUntil<msg::MailListResMsg>();
  ASSERT_GE(told.size(), 4);
  // What comes earlier in the login isn't of interest here. The size is checked before, because
  // end() - 4 needs four elements.
  told.erase(told.begin(), told.end() - 4);
  EXPECT_THAT(told, ElementsAre("msg.GiftResMsg", "msg.DailyQuestResMsg", "msg.SignInfoResMsg",
                                "msg.MailListResMsg"));
}

TEST_F(DailyTest, theFifthSignedDayWinsMore) {
  // Having begun four days ago, he is on the fifth day today, and the four before are signed. One
  // more signature completes five, so a tier's award follows the news of the signature.
  play({{"signIn", {{"since", "today-4d"}, {"days", {1, 2, 3, 4}}}}});
  // The login sends a SignInfoResMsg too. Reading past it keeps it from being taken for the
  // answer.
  EXPECT_TRUE(tom.hear<msg::MailListResMsg>());
  sign(SignAction::Sign);
  EXPECT_EQ(tom.hear<msg::SignInfoResMsg>()->actionid(), SignNews::Signed);
  const auto tier = tom.hear<msg::SignInfoResMsg>();
  EXPECT_EQ(tier->actionid(), SignNews::AwardTaken);
  EXPECT_EQ(tier->paraminfo(1), "1");
  sign(SignAction::Sign);
  EXPECT_TRUE(refused()) << "once a day";
}

TEST_F(DailyTest, aQuestPaysOnceWhenItIsDone) {
  // Pairs of action and count: actions 1 and 3 are complete, so only the money tree is missing
  // from quest 1. The gold pays for it.
  play({{"today", {{"date", "today"}, {"quests", {{"done", {{1, 1}, {3, 3}}}}}}},
        {"purse", {{"gold", 1000}}}});
  EXPECT_TRUE(tom.hear<msg::MailListResMsg>());
  ask(Ask::TakeDailyAward, {1});
  EXPECT_TRUE(refused()) << "the tree waits still";
  ask(Ask::ExchangeMoneyTree, {1});
  // Reading the quests first also passes over the tree's own change of the purse, which would
  // otherwise be taken for the award below.
  EXPECT_EQ(tom.hear<msg::DailyQuestResMsg>()->quests(0).actions(1).nowcount(), 1);

  ask(Ask::TakeDailyAward, {1});
  const auto award = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(award->coin(), 50000);
  EXPECT_EQ(award->type(), AwardShowType::Panel);
  EXPECT_TRUE(tom.hear<msg::DailyQuestResMsg>()->quests(0).isfinish());
  ask(Ask::TakeDailyAward, {1});
  EXPECT_TRUE(refused());
  ask(Ask::TakeDailyAward, {9});
  EXPECT_TRUE(refused());
}

TEST_F(DailyTest, questsBeginAnewEachDay) {
  // The record is from a past day and has the quest both done and taken. Neither may count today:
  // the counts start at 0 and there is no award to take.
  play({{"today", {{"date", 20200101}, {"quests", {{"done", {{1, 1}, {2, 1}, {3, 3}}}, {"taken", {1}}}}}}});
  const auto quests = tom.hear<msg::DailyQuestResMsg>();
  EXPECT_FALSE(quests->quests(0).isfinish());
  for (const msg::DailyAction& action : quests->quests(0).actions()) EXPECT_EQ(action.nowcount(), 0);
  ask(Ask::TakeDailyAward, {1});
  EXPECT_TRUE(refused());
}

TEST_F(DailyTest, nobodyIsAskedForWhatHeCannotDoAnyMore) {
  constexpr int ADVISER = 4, PALACE = 39;  // functions of the main screen
  const int highest = table<ArmyAdviserLevelInfo>().highest().level;
  const json player = {{"level", 30}, {"functions", {ADVISER, PALACE}}, {"purse", {{"peach", 9}}}};
  // Adds to the common player. update() replaces whole entries, so a test that passes its own
  // purse would lose the peaches.
  const auto with = [&](const json& more) {
    json all = player;
    all.update(more);
    return preparedPlayer(all.dump());
  };
  playAs(with({{"adviser", {{"level", highest}}}}));
  // An action that has become impossible counts as done, or its quest could never be finished.
  // With the highest adviser there is nothing left to study.
  EXPECT_EQ(progressOf(DailyAction::StudyWithAdviser), "3/3");
  playAgain(with({{"palace", {{"floor", LAST_PALACE_FLOOR + 1}}}}));
  EXPECT_EQ(progressOf(DailyAction::ExplorePalace), "1/1");
  playAgain(with({{"palace", {{"floor", 21}}}}));
  EXPECT_EQ(progressOf(DailyAction::ExplorePalace), "1/1") << "it waits for his next level";
  // At level 30 floor 20 is still open to him, so this time he does have to go there.
  playAgain(with({{"palace", {{"floor", 20}}}}));
  EXPECT_EQ(progressOf(DailyAction::ExplorePalace), "0/1");

  // One point short of the highest level. A single offering gets him there, and the progress jumps
  // from 0/3 to 3/3 though he has studied only once.
  const int last = table<ArmyAdviserLevelInfo>().find(highest - 1)->exp - 1;
  playAgain(with({{"adviser", {{"level", highest - 1}, {"exp", last}}}}));
  EXPECT_EQ(progressOf(DailyAction::StudyWithAdviser), "0/3");
  ask(Ask::OfferToAdviser, {1});
  EXPECT_EQ(progressOf(DailyAction::StudyWithAdviser), "3/3") << "he has just got there";
}

TEST_F(DailyTest, theMoneyTreeGivesWhatItsPanelSays) {
  play({{"level", 20}, {"vipLevel", 1}, {"purse", {{"gold", 1000}}}});
  ask(Ask::ExchangeMoneyTree, {1000});
  EXPECT_TRUE(refused()) << "not so often a day";
  ask(Ask::ExchangeMoneyTree, {3});
  EXPECT_TRUE(tom.hear<msg::ConsumeListResMsg>()) << "the uses come first";
  const auto change = tom.hear<msg::PropertiesResMsg>();
  const int gold = -change->yuanbao();
  EXPECT_GT(gold, 0);
  // Three uses bring 13500 each, 40500 together. Every 5 gold beyond the first 15 adds 5 percent
  // of 15000, which is 750. If the price were 30 gold, that would be 40500 + 3 * 750 = 42750.
  EXPECT_EQ(change->coin(), static_cast<int>(3 * 13500 + 15000 * (gold / 5.0 - 3) * 0.05));
}

TEST_F(DailyTest, nobodyHasTooManyLettersToEnter) {
  constexpr int MANY = 1000;  // more than a message can carry
  json letters = json::array();
  for (int id = 1; id <= MANY; ++id)
    letters.push_back({{"id", id}, {"title", "背包已满"}, {"attachment", {{2, 500}}}});
  // lastMail is the highest number given so far; new letters are counted on from it.
  play({{"lastMail", MANY}, {"mails", letters}});
  int next = MANY;  // the newest first
  // The letters come in several messages, and the numbers have to run down from 1000 to 1 across
  // them without a gap or a repetition.
  while (next > 0) {
    const auto mails = tom.hear<msg::MailListResMsg>();
    ASSERT_TRUE(mails);
    for (const msg::MailInfoResMsg& mail : mails->mail()) EXPECT_EQ(mail.id(), next--);
  }
  EXPECT_TRUE(tom.hear<msg::FriendPopupResMsg>()) << "what else a login tells";
}

TEST_F(DailyTest, aFullBoxMakesRoomWithWhatHeMissesLeast) {
  json letters = json::array();
  for (int id = 1; id <= 100; ++id)
    letters.push_back({{"id", id}, {"read", id > 98}, {"attachment", {{2, 500}}}});
  // Index 49 is letter 50, unread and without attachment. Index 98 is letter 99, read and emptied.
  // Letter 100 is read too, but its attachment is still waiting.
  letters[49].erase("attachment");
  letters[98]["taken"] = true;
  play({{"lastMail", 100}, {"mails", letters}});
  // Each round writes a letter, 101 first, and one other has to go. Letter 99 is read and empty;
  // then 50 goes before 101, being the older of the two without attachment. In the third round 101
  // is the oldest one left that holds nothing, so no attachment is lost.
  for (const int goes : {99, 50, 101}) {  // read, unread; then there are only full ones
    ask(WRITE_TO_ME, {});
    const auto gone = tom.hear<msg::MailActionResMsg>();
    ASSERT_TRUE(gone);
    EXPECT_EQ(gone->actionid(), MailAction::Delete);
    EXPECT_EQ(gone->id(), goes);
    EXPECT_GT(tom.hear<msg::MailInfoResMsg>()->id(), 100);
  }
}

TEST_F(DailyTest, mailsGiveTheirAttachmentOnce) {
  play({});
  // A new player finds one letter waiting.
  const auto mails = tom.hear<msg::MailListResMsg>();
  ASSERT_EQ(mails->mail_size(), 1);
  const int64_t id = mails->mail(0).id();
  mail(MailAction::TakeAttachment, id);
  EXPECT_GT(tom.hear<msg::PropertiesResMsg>()->coin(), 0);
  EXPECT_EQ(tom.hear<msg::MailActionResMsg>()->actionid(), MailAction::TakeAttachment);
  mail(MailAction::TakeAttachment, id);
  EXPECT_TRUE(refused());
  mail(MailAction::Delete, id);
  EXPECT_TRUE(tom.hear<msg::MailActionResMsg>());
  // A deleted letter can't be read any more.
  mail(MailAction::Read, id);
  EXPECT_TRUE(refused());
}

TEST_F(DailyTest, giftsAreSoldOnce) {
  play({{"vipLevel", 1}, {"purse", {{"gold", 100}}}});
  ask(Ask::TakeGift, {GiftType::Vip, 2});
  EXPECT_TRUE(refused()) << "for a higher level";
  ask(Ask::TakeGift, {GiftType::ForGold, 1});
  EXPECT_LT(tom.hear<msg::PropertiesResMsg>()->yuanbao(), 0);
  // The numbers of the gifts taken, listed by type. The one just bought is there, the refused one
  // isn't.
  EXPECT_EQ(tom.hear<msg::GiftResMsg>()->list(), R"({"2":[],"7":[1]})");
  ask(Ask::TakeGift, {GiftType::ForGold, 1});
  EXPECT_TRUE(refused());
}

TEST_F(DailyTest, activitiesPayWhoeverHasComeSoFar) {
  // Map 302 belongs to the chapter of award 902, so the one before, 901, is finished.
  play({{"level", 20}, {"campaign", {{"map", 302}}}});
  ask(Ask::Activities, {});
  EXPECT_TRUE(tom.hear<msg::ActiveInfoResMsg>());
  ask(Ask::TakeActivityAward, {Activity::SevenDays});
  EXPECT_EQ(tom.hear<msg::ActiveInfoResMsg>()->activeinfo(0).param(0), "1,");
  ask(Ask::TakeActivityAward, {Activity::SevenDays});
  EXPECT_TRUE(refused());
  ask(Ask::TakeActivityAward, {Activity::ChapterAwards, 901});
  EXPECT_EQ(tom.hear<msg::ActiveInfoResMsg>()->activeinfo(0).param(0), R"({"1":901})");
  ask(Ask::TakeActivityAward, {Activity::ChapterAwards, 902});
  EXPECT_TRUE(refused()) << "the player is in that chapter still";
  ask(Ask::TakeActivityAward, {Activity::Online, 5});
  EXPECT_TRUE(refused()) << "he has just come";
}

TEST_F(DailyTest, anOrderBringsGoldOnceAndTheFirstOneAGift) {
  msg::PayReqMsg order;
  order.set_token("1766500000000_10001_tom_1_1000");
  // The same order is sent again and again below; its number is what tells the server that it
  // knows it already.
  order.set_orderid(1766500000000);
  play({});
  tom.send(order);
  EXPECT_EQ(tom.hear<msg::PayResMsg>()->orderid(), 0) << "no gold is sold here";

  Player player = preparedPlayer("{}");
  player.id = 10001;
  player.sex = "m";
  // The record is replaced while no server is running, and the new one starts with recharge set.
  // The id has to be that of tom's account, or he would come back as somebody else.
  server.reset();
  ASSERT_TRUE(writeWhole(folder / "players/10001.json", written(player)));
  settings.recharge = 300;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  ASSERT_TRUE(tom.hear<msg::MailListResMsg>());
  // The repeated order is confirmed with its number as well; the gold is looked for the first time
  // only.
  for (int times = 0; times < 2; ++times) {
    tom.send(order);
    if (!times) {
      const auto gold = tom.hear<msg::PropertiesResMsg>();
      EXPECT_EQ(gold->yuanbao(), 300);
      EXPECT_EQ(gold->payamount(), 300);
      EXPECT_EQ(gold->viplevel(), 1);
    }
    EXPECT_EQ(tom.hear<msg::PayResMsg>()->orderid(), order.orderid());
  }
  ask(Ask::TakeActivityAward, {Activity::FirstRecharge});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 200000);
  EXPECT_EQ(tom.hear<msg::HeroHireResMsg>()->heros(0), 500);
  // The first award brings coins and a hero, and the messages have to be read in this order.
  EXPECT_EQ(tom.hear<msg::IntResMsg>()->msgtype(), Told::HeroGranted);
  EXPECT_EQ(tom.hear<msg::ActiveInfoResMsg>()->activeinfo(0).param(0), "2");
  ask(Ask::TakeActivityAward, {Activity::FirstRecharge});
  EXPECT_TRUE(refused()) << "once";

  // Three hundred different orders. The answer to the last one is awaited before the record is
  // read from its file.
  for (int number = 1; number <= 300; ++number) {
    order.set_orderid(number);
    tom.send(order);
  }
  while (tom.hear<msg::PayResMsg>()->orderid() != 300) continue;
  EXPECT_LE(readPlayer(content(folder / "players/10001.json")).orders.size(), 100)
      << "nobody can make his record as long as he likes";
}
