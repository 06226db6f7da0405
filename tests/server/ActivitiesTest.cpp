/*
 * Plays one player against a server whose clock stands until a test moves it, and checks what the
 * activities offer, give, refuse and send by mail. A test logs in on a chosen day of the player's
 * life, asks for the activities, and then claims awards, buys, fights or lets midnight pass. The
 * answers are read in the order in which they came, so an earlier state of an activity has to be
 * heard before a later one can be checked. Several tests expect what was left unclaimed at the end
 * of an activity as a letter.
 */
#include <atomic>

#include "engine/platform/Time.h"
#include "proto/Activities.h"
#include "proto/ActivityGifts.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/HeroDeeds.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/Mails.h"
#include "proto/Refusal.h"
#include "proto/Souls.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "server/Announce.h"
#include "server/activity/ActivityRow.h"
#include "tests/server/Fighting.h"
#include "tests/server/Prepared.h"
#include "tests/server/StandingClock.h"

using namespace testing;

namespace {

using Params = std::vector<std::string>;

constexpr int64_t NOON = 1'800'014'400'000;  // of 15 January 2027

// What the activity centre gives for getting on.
class ActivitiesTest : protected StandingClock, public Fighting {
 protected:
  ActivitiesTest() : StandingClock(NOON) {}

  void playOn(int day, json has = json::object()) {
    // Adds to what the caller put under "activities", such as "taken" or "tallies", and leaves
    // that in place. The login counts as already made today, so the player is on the given day
    // itself and not on the one after.
    has["activities"]["loginDays"] = day;
    has["activities"]["lastLogin"] = "today";
    // The first call in a test goes through play; later ones bring a freshly prepared player, so
    // nothing taken or bought before carries over unless has says so.
    hasPlayed_ ? playAgain(preparedPlayer(has.dump())) : play(has);
    hasPlayed_ = true;
    ask(Ask::Activities, {});
  }
  void playOnWhereGoldIsSold(int day, const json& has = json::object()) {
    if (!hasPlayed_) playOn(day);
    settings.recharge = 300;
    playOn(day, has);
  }
  void order() {
    msg::PayReqMsg order;
    order.set_token("any");
    // Each order gets a new number, also across logins, so that none passes for a repeated one.
    order.set_orderid(++orders_);
    tom.send(order);
  }
  std::set<int> scheduled() {
    const auto schedule = tom.hear<msg::ActiveCsvResMsg>();
    std::set<int> scheduled;
    for (const msg::CsvOneRecord& record : schedule->csvactive())
      scheduled.insert(static_cast<int>(record.activeid()));
    return scheduled;
  }
  // As the next message tells it that names the activity.
  Params state(int activity) {
    // Reads on from where the last call stopped. It drops messages that do not name the activity,
    // and the rest of the one that does, so two activities told in one message cannot be checked
    // by two calls. An empty result means either that nothing more came or that the activity came
    // without parameters.
    while (const auto told = tom.hear<msg::ActiveInfoResMsg>())
      for (const msg::OneActive& active : told->activeinfo())
        if (active.activeid() == activity)
          return active.isclose() ? Params{"closed"} : Params(active.param().begin(), active.param().end());
    return {};
  }
  // Returns the next letter that has an attachment, as title and kind of award to amount:
  // {"1":{"num":50000}} under the title 三日目标 gives "三日目标 1" with 50000. Without such a letter the
  // map is empty.
  std::map<std::string, int> letter() {
    auto mail = tom.hear<msg::MailInfoResMsg>();
    while (mail && mail->attachment().empty()) mail = tom.hear<msg::MailInfoResMsg>();  // it tells a code
    std::map<std::string, int> amounts;
    if (!mail) return amounts;
    const json attachment = json::parse(mail->attachment());
    for (const auto& [kind, what] : attachment.items()) amounts[mail->title() + " " + kind] = what["num"];
    return amounts;
  }
  static json heroes(int besidesHimself) {
    json heroes = {{{"id", ROLE_HERO}}};
    for (int id = 1; id <= besidesHimself; ++id) heroes.push_back({{"id", id}});
    return heroes;
  }

 private:
  bool hasPlayed_ = false;
  int64_t orders_ = 0;
};

}  // namespace

TEST_F(ActivitiesTest, openOnThePlayersOwnDays) {
  // The player's day, and what is scheduled but closed on it. ThreeDays is open from day 3 and
  // still on day 8, and Recruit through day 7, so they turn up as closed again on days 10 and 8.
  const std::map<int, std::set<int>> closed = {
      {1,
       {Activity::VipGift, Activity::AdviserGifts, Activity::ChapterHeroes, Activity::GiftCode,
        Activity::ThreeDays}},
      {2, {Activity::VipGift, Activity::ChapterHeroes, Activity::GiftCode, Activity::ThreeDays}},
      {3, {Activity::VipGift, Activity::ChapterHeroes, Activity::GiftCode}},
      {4, {Activity::VipGift, Activity::GiftCode}},
      {5, {Activity::VipGift}},
      {7, {}},
      {8, {Activity::Recruit}},
      {10, {Activity::Recruit, Activity::ThreeDays}},
  };
  for (const auto& [day, expected] : closed) {
    playOn(day);
    std::set<int> scheduled, told;
    const auto schedule = tom.hear<msg::ActiveCsvResMsg>();
    for (const msg::CsvOneRecord& record : schedule->csvactive()) {
      scheduled.insert(static_cast<int>(record.activeid()));
      // Midnight today less the days before, which is the midnight at which his first day began:
      // on day 10 it lies nine days back.
      EXPECT_EQ(record.timelong(), NOON - 12 * HOUR - (day - 1) * DAY);
    }
    EXPECT_THAT(scheduled, IsSupersetOf({Activity::Recruit, Activity::LevelGifts, Activity::AdviserGifts,
                                         Activity::ThreeDays, Activity::ChapterAwards}));
    const auto states = tom.hear<msg::ActiveInfoResMsg>();
    for (const msg::OneActive& active : states->activeinfo())
      if (active.isclose() && scheduled.contains(static_cast<int>(active.activeid())))
        told.insert(static_cast<int>(active.activeid()));
    EXPECT_EQ(told, expected) << "day " << day;
  }
}

TEST_F(ActivitiesTest, areScheduledFromMidnightToMidnight) {
  // If 15 January is his second day, the 14th was his first. Seven days from that midnight end at
  // the one that begins the 21st, his eighth day, on which Recruit is closed in the table above.
  playOn(2);
  const auto schedule = tom.hear<msg::ActiveCsvResMsg>();
  const auto recruit =
      std::ranges::find(schedule->csvactive(), Activity::Recruit, &msg::CsvOneRecord::activeid);
  ASSERT_NE(recruit, schedule->csvactive().end());
  EXPECT_EQ(recruit->starttime(), "2027/1/14/0/0");
  EXPECT_EQ(recruit->closetime(), "2027/1/21/0/0");
}

TEST_F(ActivitiesTest, areListedAsTheyEnd) {
  playOn(6);
  std::vector<int64_t> listed;
  const auto schedule = tom.hear<msg::ActiveCsvResMsg>();
  for (const msg::CsvOneRecord& record : schedule->csvactive()) listed.push_back(record.activeid());
  const auto place = [&](int id) { return std::ranges::find(listed, id) - listed.begin(); };
  EXPECT_LT(place(Activity::Recruit), place(Activity::ThreeDays)) << "tomorrow, and in three days";
  EXPECT_LT(place(Activity::ThreeDays), place(Activity::LevelGifts)) << "never";
}

TEST_F(ActivitiesTest, giveForHeroesWhoCameInTime) {
  playOn(1, {{"level", 5}, {"heroes", heroes(2)}, {"purse", {{"blueSoul", 1000}}}});
  // The first text lists the steps taken, the second those that can be taken now. Two heroes
  // besides himself are one short of the first step; hiring number 3 reaches it.
  EXPECT_THAT(state(Activity::Recruit), ElementsAre("", ""));
  msg::HireHeroReqMsg wish;
  wish.set_msgtype(RecruitState::Open);
  wish.set_heroid(3);
  tom.send(wish);
  EXPECT_THAT(state(Activity::Recruit), ElementsAre("", "1,"));
  wish.set_msgtype(RecruitState::InSquad);
  // Sent for a hero who already serves, this dismisses him. Two are left, yet the step once
  // reached can still be taken.
  tom.send(wish);
  ask(Ask::TakeActivityAward, {Activity::Recruit, 1});
  EXPECT_THAT(state(Activity::Recruit), ElementsAre("1,", "")) << "who was dismissed counts";
  ask(Ask::TakeActivityAward, {Activity::Recruit, 2});
  EXPECT_TRUE(refused());

  playOn(3, {{"heroes", heroes(6)}});
  EXPECT_THAT(state(Activity::Recruit), ElementsAre("", "2,")) << "the first one was missed";
  ask(Ask::TakeActivityAward, {Activity::Recruit, 2});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->herosoul(), 100);
}

TEST_F(ActivitiesTest, tellAtMidnightWhatIsNewAndSendWhatWasLeft) {
  playOn(1, {{"heroes", heroes(3)}});
  EXPECT_THAT(state(Activity::Recruit), ElementsAre("", "1,"));
  // From noon to midnight, so that day 2 begins: step 1 of Recruit runs out, goes by mail and
  // counts as taken, while AdviserGifts opens and is announced in the chat.
  now += 12 * HOUR;
  EXPECT_THAT(letter(), ElementsAre(Pair("招贤纳士 8", 100)));
  const auto line = tom.hear<msg::ChatResMsg>();
  ASSERT_TRUE(line);
  EXPECT_EQ(line->code(), ChatText::ActivityBegins);
  EXPECT_THAT(line->appenddata(0), HasSubstr(std::to_string(Activity::AdviserGifts)));
  EXPECT_TRUE(tom.hear<msg::ActiveCsvResMsg>());
  EXPECT_THAT(state(Activity::Recruit), ElementsAre("1,", ""));
}

TEST_F(ActivitiesTest, waitForWhoStaysAway) {
  playOn(1, {{"heroes", heroes(3)}});
  EXPECT_TRUE(tom.hear<msg::ActiveInfoResMsg>());
  // The server is taken down before the clock moves, so it cannot send anything at midnight. The
  // letter has to come with the login eight days later, and that is his second day because days
  // are counted by logins and not by the calendar.
  server.reset();
  now += 8 * DAY;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_THAT(letter(), ElementsAre(Pair("招贤纳士 8", 100)));
  ask(Ask::Activities, {});
  EXPECT_THAT(state(Activity::Recruit), ElementsAre("1,", "")) << "it is only his second day";
}

TEST_F(ActivitiesTest, giveForLevelsInTheirOrder) {
  playOn(4, {{"level", 45}});
  EXPECT_THAT(state(Activity::LevelGifts), ElementsAre("", "1,"));
  ask(Ask::TakeActivityAward, {Activity::LevelGifts, 3});
  EXPECT_TRUE(refused());
  ask(Ask::TakeActivityAward, {Activity::LevelGifts, 1});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->ShortDebugString(),
            "coin: 20000 yuanbao: 10 prestige: 200 anima: 200 type: 13");
  EXPECT_THAT(state(Activity::LevelGifts), ElementsAre("1,", "2,"));
  // The file is read as soon as the answer is heard, with no wait or shutdown between, so the
  // award must be on disk before it is told. Otherwise a crash could let him take it twice.
  const json kept = json::parse(content(folder / "players/10001.json"));
  EXPECT_EQ(kept["activities"]["taken"], json::parse("[[20131004, [1]]]")) << "before he hears of it";
  ask(Ask::TakeActivityAward, {Activity::LevelGifts, 1});
  EXPECT_TRUE(refused());
}

TEST_F(ActivitiesTest, giveWhatOlderServersHavePassedOver) {
  // Step 2 is marked as taken and step 1 is not. The gap is offered first, and 2 is not told as
  // taken until it is filled; then both are, and 2 is not offered again.
  playOn(5, {{"level", 25}, {"activities", {{"taken", {{Activity::LevelGifts, {2}}}}}}});
  EXPECT_THAT(state(Activity::LevelGifts), ElementsAre("", "1,"));
  ask(Ask::TakeActivityAward, {Activity::LevelGifts, 1});
  EXPECT_THAT(state(Activity::LevelGifts), ElementsAre("1,2,", ""));
}

TEST_F(ActivitiesTest, tellOfALevelAtOnceAndOfNothingElse) {
  constexpr int EXP = 1;  // AwardKind::…
  playOn(5, {{"level", 9}, {"lastMail", 1}, {"mails", {{{"id", 1}, {"attachment", {{EXP, 100'000}}}}}}});
  EXPECT_THAT(state(Activity::LevelGifts), ElementsAre("", ""));
  ask(Ask::Arena, {});
  // Bound to be refused at level 9. Its error marks the end of the stretch in which no state may
  // appear, although the arena was asked for.
  ask(Ask::TakeActivityAward, {Activity::LevelGifts, 1});
  EXPECT_THAT(tom.hearUntil<msg::ErrorResMsg>(), Not(Contains("msg.ActiveInfoResMsg")));
  msg::MailActionReqMsg take;
  take.set_actionid(MailAction::TakeAttachment);
  take.set_id(1);
  take.set_receiverid(10001);
  tom.send(take);
  EXPECT_THAT(state(Activity::LevelGifts), ElementsAre("", "1,"));
}

TEST_F(ActivitiesTest, leadThroughTheGoalsOfThreeDays) {
  playOn(3,
         {{"level", 30},
          {"star", 22},  // the next one to light
          {"items", {{{"type", ItemType::Weapon}, {"row", 30}}, {{"type", ItemType::Armor}, {"row", 31}}}}});
  EXPECT_THAT(state(Activity::ThreeDays), ElementsAre(R"({"1":30,"2":2,"3":22,"4":0,"5":0,"6":0})"));
  ask(Ask::TakeActivityAward, {Activity::ThreeDays, 1, 1});
  EXPECT_TRUE(refused()) << "the first one comes first";
  ask(Ask::TakeActivityAward, {Activity::ThreeDays, 1, 0});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->strengthenstone(), 20);
  ask(Ask::TakeActivityAward, {Activity::ThreeDays, 1, 1});
  // Key 5 keeps the claims of goal 1 as bits: step 0 adds 1 and step 1 adds 2, which makes 3. Two
  // claims were made, so two states follow, one for each.
  EXPECT_THAT(state(Activity::ThreeDays), ElementsAre(R"({"1":30,"2":2,"3":22,"4":0,"5":1,"6":0})"));
  EXPECT_THAT(state(Activity::ThreeDays), ElementsAre(R"({"1":30,"2":2,"3":22,"4":0,"5":3,"6":0})"));
  ask(Ask::TakeActivityAward, {Activity::ThreeDays, 1, 2});
  EXPECT_TRUE(refused());
}

TEST_F(ActivitiesTest, sendAllThatIsLeftInOneLetter) {
  playOn(9, {{"level", 26}, {"star", 11}});
  // Hears the state of day 9, so that the next one is that of day 10, when the goals are over.
  EXPECT_TRUE(tom.hear<msg::ActiveInfoResMsg>());
  now += 12 * HOUR;
  EXPECT_THAT(letter(), ElementsAre(Pair("三日目标 1", 50'000), Pair("三日目标 7", 20)));
  EXPECT_THAT(state(Activity::ThreeDays), ElementsAre("closed"));
}

TEST_F(ActivitiesTest, giveForChapters) {
  playAs(prepared("challenger"));
  ask(Ask::Activities, {});
  EXPECT_THAT(state(Activity::ChapterAwards), ElementsAre(R"({"1":0})"));
  for (const int award : {901, 902, 903}) {
    ask(Ask::TakeActivityAward, {Activity::ChapterAwards, award});
    // The number is the last award up to which all are taken, and 0 stands for none.
    EXPECT_THAT(state(Activity::ChapterAwards), ElementsAre(R"({"1":)" + std::to_string(award) + "}"));
  }
  ask(Ask::TakeActivityAward, {Activity::ChapterAwards, 904});
  EXPECT_TRUE(refused()) << "he is there still";
}

TEST_F(ActivitiesTest, sendTheAwardOfTheLastMapWithItsLastWin) {
  Player player = preparedPlayer(R"({"level": 99, "campaign": {"map": 328, "point": 20570, "open": [20570]},
      "lineUps": [{"formation": 1, "seats": [-1, 0, 0, -1, -1, 900, 0, -1, -1, 0, -1, -1, -1, -1, -1, -1]}]})");
  // The letter needs a win, so the war souls are raised far beyond the player's level of 99.
  player.warSouls[WarSoul::Attack].level = player.warSouls[WarSoul::Troops].level = 100'000;
  playAs(player);
  ask(Ask::Activities, {});
  EXPECT_THAT(state(Activity::ChapterAwards), ElementsAre(R"({"1":0})"));
  fight(BattleType::Storyline, 20570);
  EXPECT_THAT(letter(), ElementsAre(Pair("通关章节 1", 300'000), Pair("通关章节 3", 51)));
  for (int award = 901; award <= 927; ++award) ask(Ask::TakeActivityAward, {Activity::ChapterAwards, award});
  // The claims from 901 to 927 bring 27 states, and 26 of them are passed over here. The last one
  // goes straight to 928, because the award of the last map came by letter and already counts as
  // taken.
  for (int award = 901; award < 927; ++award) state(Activity::ChapterAwards);
  EXPECT_THAT(state(Activity::ChapterAwards), ElementsAre(R"({"1":928})")) << "nothing is left";
}

// ---- For a code, for who has come far, and for gold that is spent

namespace {

msg::StrReqMsg codeOf(const std::string& words) {
  msg::StrReqMsg code;
  code.set_msgtype(AskByText::RedeemCode);
  code.add_params(words);
  return code;
}

}  // namespace

TEST_F(ActivitiesTest, giveForTheCodeOfALetterOnce) {
  playOn(5);
  EXPECT_THAT(tom.hear<msg::MailInfoResMsg>()->content(), HasSubstr("开仓放粮"));
  // Nothing, half of the code and another word: it must match as a whole, though spaces around it
  // are forgiven, as the next one shows.
  for (const char* wrong : {"", "开仓", "桃园结义"}) {
    tom.send(codeOf(wrong));
    EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::WrongCode) << wrong;
  }
  tom.send(codeOf(" 开仓放粮 "));
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->ShortDebugString(), "coin: 50000 yuanbao: 30 type: 13");
  EXPECT_THAT(state(Activity::GiftCode), ElementsAre("closed"));
  tom.send(codeOf("开仓放粮"));
  EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::CodeAlreadyRedeemed);

  // This player has redeemed nothing yet, so it is the day that refuses him: the code opens on day
  // 5.
  playOn(4);
  tom.send(codeOf("开仓放粮"));
  EXPECT_TRUE(refused()) << "it is too early";
}

TEST_F(ActivitiesTest, giveAMagicWeaponToWhoeverHasComeFar) {
  // Level 60 or VIP level 3 opens the gift; level 59 with VIP level 2 is one short of both.
  playOn(7, {{"level", 59}, {"vipLevel", 2}});
  ask(Ask::TakeActivityAward, {Activity::VipGift});
  EXPECT_TRUE(refused());
  playOn(7, {{"level", 60}});
  EXPECT_THAT(state(Activity::VipGift), ElementsAre("", "1,"));
  ask(Ask::TakeActivityAward, {Activity::VipGift});
  const auto item = tom.hear<msg::ItemInfoResMsg>();
  EXPECT_EQ(item->itemtype(), ItemType::MagicWeapon);
  EXPECT_EQ(item->itemid(), VipGift::MagicWeapon);
  EXPECT_THAT(state(Activity::VipGift), ElementsAre("closed"));
  ask(Ask::TakeActivityAward, {Activity::VipGift});
  EXPECT_TRUE(refused());
}

TEST_F(ActivitiesTest, sendAMagicWeaponAfterWhoeverHasNoRoom) {
  // With every cell of the equipment bag taken, the weapon goes by mail instead. The gift still
  // counts as given and closes.
  json items;
  for (int cell = 0; cell < BagSize::Equip; ++cell)
    items.push_back({{"type", ItemType::Weapon}, {"row", 1}, {"container", Bag::Equip}, {"cell", cell}});
  playOn(7, {{"vipLevel", 3}, {"items", items}});
  ask(Ask::TakeActivityAward, {Activity::VipGift});
  EXPECT_THAT(letter(), ElementsAre(Pair(StartsWith("背包已满"), 1)));
  EXPECT_THAT(state(Activity::VipGift), ElementsAre("closed"));
}

TEST_F(ActivitiesTest, returnGoldInBagsAtTheWeekend) {
  const auto buy = [this](int gift) { ask(Ask::TakeGift, {GiftType::ForGold, gift}); };
  playOn(10, {{"purse", {{"gold", 1000}}}});
  buy(1);  // on a Friday
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre("closed"));
  now += 12 * HOUR;
  // What was bought on Friday does not count. The texts are the gold spent and the bags it makes
  // at 168 gold each: 180 makes 1, 410 makes 2, and once one is taken 410 - 168 = 242 makes 1.
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre("0", "0"));
  ask(Ask::TakeActivityAward, {Activity::GoldSpent});
  EXPECT_TRUE(refused());
  buy(2);
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre("180", "1"));
  buy(3);
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre("410", "2"));
  now += DAY;
  ask(Ask::TakeActivityAward, {Activity::GoldSpent});
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre("242", "1")) << "on Sunday too";
  now += DAY;
  EXPECT_THAT(letter(), AllOf(Not(IsEmpty()), Each(Key(StartsWith("消费返利")))));
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre("closed"));
}

// Who buys gold by the million needs not wait for them, and nobody for him.
TEST_F(ActivitiesTest, returnThousandsOfBagsAsQuickly) {
  constexpr int BAGS = 20'000, GOLD = BAGS * LuckyBag::GOLD;
  now += DAY;
  // The clock was moved to Saturday first, so that the tally bears the date on which this weekend
  // began and counts for it.
  const json spent = {{"since", dateOf(now)}, {"count", GOLD}};
  playOn(10, {{"activities", {{"tallies", json::array({json::array({Activity::GoldSpent, spent})})}}}});
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre(std::to_string(GOLD), "20000"));
  ask(Ask::TakeActivityAward, {Activity::GoldSpent});
  EXPECT_THAT(state(Activity::GoldSpent), ElementsAre(std::to_string(GOLD - LuckyBag::GOLD), "19999"));
  now += 2 * DAY;
  // One bag was taken, so 19,999 are left, which is 3,999 full fives and four more. The bound
  // counts 60,000 of kind 1 for each five, 239,940,000 in all.
  EXPECT_GE(letter()["消费返利 1"], 60'000 * (BAGS / 5 - 1));
}

// ---- Steps that cost something

namespace {

constexpr int SHOP = 99'999'999;

// Constructing this object is all it takes for the activity to run, and it lasts for the whole
// test program. Step 1 has two claims, free from level 70 or for 10 gold, and the paid one alone
// completes it. Step 2 costs 100 coin.
const RunsActivity shop({.id = SHOP, .steps = [](const Session& session) {
                           return std::vector<ActivityStep>{
                               {.number = 1, .claim = {1, 0}, .isReached = session.player.level >= 70},
                               {.number = 1, .claim = {1, 1}, .isReached = true, .price = {.gold = 10}},
                               {.number = 2, .claim = {2}, .isReached = true, .price = {.coin = 100}}};
                         }});

}  // namespace

TEST_F(ActivitiesTest, sellWhatCanAlsoBeEarned) {
  // Gold for exactly one purchase, and one coin less than step 2 costs. A claim without a variant,
  // as in {SHOP, 1}, means variant 0, the one to be earned.
  playOn(1, {{"purse", {{"gold", 10}, {"coin", 99}}}});
  ask(Ask::TakeActivityAward, {SHOP, 2});
  EXPECT_TRUE(refused()) << "the first one comes first";
  ask(Ask::TakeActivityAward, {SHOP, 1});
  EXPECT_TRUE(refused()) << "not earned";
  ask(Ask::TakeActivityAward, {SHOP, 1, 1});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -10);
  EXPECT_THAT(state(SHOP), ElementsAre("1,", "2,"));
  ask(Ask::TakeActivityAward, {SHOP, 1, 1});
  EXPECT_TRUE(refused());
  ask(Ask::TakeActivityAward, {SHOP, 2});
  EXPECT_TRUE(refused()) << "too little money";
}

// ---- Heroes who are won by deeds, and those who are wanted

TEST_F(ActivitiesTest, bringZhaoYunForDeedsOrGold) {
  playOn(1, {{"level", 69},
             {"heroes", heroes(7)},
             {"dismissed", {{{"id", ZhaoYun::Friend}}}},
             {"purse", {{"gold", 3000}, {"strengthenStone", 3000}, {"purpleSoul", 9999}}}});
  EXPECT_THAT(state(Activity::Vip7Tasks), IsEmpty());
  const auto claim = [this](const std::vector<int>& which) {
    std::vector<int> params{Activity::Vip7Tasks};
    params.insert(params.end(), which.begin(), which.end());
    ask(Ask::TakeActivityAward, params);
  };
  claim({2, ZhaoYun::ForGold});
  EXPECT_TRUE(refused()) << "the first one comes first";
  claim({1, ZhaoYun::Free});
  EXPECT_THAT(state(Activity::Vip7Tasks), ElementsAre(R"({"1":1})")) << "who was dismissed counts";
  claim({2, ZhaoYun::Free});
  EXPECT_TRUE(refused());
  claim({ZhaoYun::AT_ONCE});
  EXPECT_TRUE(refused());
  // Paid and free steps may alternate: step 2 for 1000 gold, then step 3 for nothing. The states
  // of both claims are still unheard and follow below in that order.
  claim({2, ZhaoYun::ForGold});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -1000);
  claim({3, ZhaoYun::Free});
  EXPECT_THAT(state(Activity::Vip7Tasks), ElementsAre(R"({"1":1,"2":1})"));
  EXPECT_THAT(state(Activity::Vip7Tasks), ElementsAre(R"({"1":1,"2":1,"3":1})"));
  claim({4, ZhaoYun::ForGold});
  EXPECT_TRUE(refused()) << "2000 gold are left, and the stones too";
}

TEST_F(ActivitiesTest, bringZhaoYunOnceHoweverHeIsWon) {
  playOn(1, {{"vipLevel", 7}, {"heroes", heroes(8)}, {"purse", {{"coin", 9'000'000}, {"heroSoul", 90'000}}}});
  EXPECT_THAT(state(Activity::Vip7Tasks), IsEmpty());
  // At VIP level 7 one claim brings him without the deeds. Afterwards neither this claim nor his
  // advance is granted, so he cannot be won a second time.
  ask(Ask::TakeActivityAward, {Activity::Vip7Tasks, ZhaoYun::AT_ONCE});
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->heros(), ElementsAre(ZhaoYun::Id));
  EXPECT_THAT(state(Activity::Vip7Tasks), ElementsAre("closed"));
  ask(Ask::TakeActivityAward, {Activity::Vip7Tasks, ZhaoYun::AT_ONCE});
  EXPECT_TRUE(refused());
  ask(Ask::AdvanceHero, {ZhaoYun::Id, 0});
  EXPECT_TRUE(refused()) << "his deeds there are done too";

  playOn(1, {{"heroes", heroes(8)}, {"dismissed", {{{"id", DiaoChan::Id}}}}});
  EXPECT_THAT(state(Activity::ThreeSteps), ElementsAre("closed")) << "she may have been dismissed";
}

TEST_F(ActivitiesTest, bringDiaoChanForWhatSheAsks) {
  Player player = prepared("veteran");
  player.purse.gold = 1600;
  playAs(player);
  ask(Ask::Activities, {});
  EXPECT_THAT(state(Activity::ThreeSteps), ElementsAre("", "1,"));
  ask(Ask::TakeActivityAward, {Activity::ThreeSteps, 1});
  // Price and award come as two messages, the price first, so each of the first two steps needs
  // two to be heard.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), -100'000);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->purplesoul(), 50);
  ask(Ask::TakeActivityAward, {Activity::ThreeSteps, 2});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->strengthenstone(), -200);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->exp(), 20'000);
  ask(Ask::TakeActivityAward, {Activity::ThreeSteps, 3, DiaoChan::ForSouls});
  EXPECT_TRUE(refused());
  ask(Ask::TakeActivityAward, {Activity::ThreeSteps, 3, DiaoChan::ForGold});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -1600);
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->heros(), ElementsAre(DiaoChan::Id));
  EXPECT_EQ(tom.hear<msg::IntResMsg>()->msgtype(), Told::HeroGranted);
  EXPECT_THAT(state(Activity::ThreeSteps), ElementsAre("closed"));
}

TEST_F(ActivitiesTest, payForAWantedManWhoIsBeatenInTime) {
  Player player = prepared("challenger");
  player.warSouls[WarSoul::Attack].level = player.warSouls[WarSoul::Troops].level = 100'000;
  playAs(player);
  ask(Ask::Activities, {});
  // Each text holds a number, what is shown, and a mark: 0 is still open, 1 is rewarded and 2 is
  // expired.
  EXPECT_THAT(state(Activity::ChapterHeroes),
              AllOf(SizeIs(9), Contains("1:桃园试炼，还剩1天:0"), Contains("2:江东猎场，还剩8天:0")));
  fight(BattleType::Challenge, 7);
  EXPECT_THAT(letter(), ElementsAre(Pair("悬赏令 3", 50), Pair("悬赏令 9", 20)));
  EXPECT_EQ(state(Activity::ChapterHeroes).front(), "1:桃园试炼，奖励已寄:1");
}

TEST_F(ActivitiesTest, payForNoWantedManWhoIsBeatenTooLate) {
  playAs(prepared("challenger"));
  ask(Ask::Activities, {});
  EXPECT_THAT(state(Activity::ChapterHeroes), SizeIs(9));
  // Midnight ends the one that had one day left and takes the other from 8 days to 7. The state of
  // before was heard above, so the next one is new.
  now += 12 * HOUR;
  EXPECT_THAT(state(Activity::ChapterHeroes),
              AllOf(Contains("1:桃园试炼，已过期:2"), Contains("2:江东猎场，还剩7天:0")));
}

// ---- Gold that is bought

TEST_F(ActivitiesTest, onlyLookForGoldWhereItIsSold) {
  playOn(8);
  const std::set<int> ofGold = {Activity::RechargeTiers, Activity::VipLevelGifts, Activity::HolidayRecharge};
  EXPECT_THAT(scheduled(), Each(Not(AnyOfArray(ofGold))));
  playOn(8, {{"vipLevel", 1}});
  EXPECT_THAT(scheduled(), Contains(Activity::VipLevelGifts)) << "whoever has a level can take its gift";
  playOnWhereGoldIsSold(8);
  EXPECT_THAT(scheduled(), IsSupersetOf(ofGold));
}

TEST_F(ActivitiesTest, addGoldToAnOrderInTheSecondWeek) {
  // The days on either side of both borders: days 8 to 14 add 10 gold to an order. The amount paid
  // stays at 300, so the extra gold does not count towards the VIP level.
  for (const auto& [day, gold] : {std::pair{7, 300}, {8, 310}, {14, 310}, {15, 300}}) {
    playOnWhereGoldIsSold(day);
    order();
    const auto credited = tom.hear<msg::PropertiesResMsg>();
    EXPECT_EQ(credited->yuanbao(), gold) << "day " << day;
    EXPECT_EQ(credited->payamount(), 300) << "for the VIP level";
  }
}

TEST_F(ActivitiesTest, returnGoldThatIsBoughtInTheFirstWeekOfAMonth) {
  now = NOON + 18 * DAY;  // 2 February
  playOnWhereGoldIsSold(20);
  // Key 1 is the gold bought in this week, key 2 the steps: 0 is not reached, 1 can be taken, 2 is
  // taken. 300 gold reaches two steps and 600 a third. Claims count the steps from 0, so claim 2
  // changes the third entry.
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":0,"2":[0,0,0,0,0,0,0]})"));
  order();
  order();
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":300,"2":[1,1,0,0,0,0,0]})"));
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":600,"2":[1,1,1,0,0,0,0]})"));
  ask(Ask::TakeActivityAward, {Activity::HolidayRecharge, 2});
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":600,"2":[1,1,2,0,0,0,0]})"));
  ask(Ask::TakeActivityAward, {Activity::HolidayRecharge, 2});
  EXPECT_TRUE(refused());
  now += 6 * DAY;
  EXPECT_THAT(letter(), ElementsAre(Pair("累计充值 3", 200))) << "what he has left";
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre("closed"));
  // On 8 February the week is over, so this order counts neither for it nor for March, which
  // begins at 0.
  order();
  now += 21 * DAY;  // 1 March
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":0,"2":[0,0,0,0,0,0,0]})"));
}

TEST_F(ActivitiesTest, beginAnewForWhoWasAwayFromOneMonthToTheNext) {
  now = NOON + 18 * DAY;
  playOnWhereGoldIsSold(20);
  order();
  // The answer shows that the order has been dealt with before the server goes down.
  EXPECT_TRUE(tom.hear<msg::PayResMsg>());
  server.reset();
  now += 28 * DAY;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_THAT(letter(), ElementsAre(Pair("累计充值 3", 200)));
  ask(Ask::Activities, {});
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":0,"2":[0,0,0,0,0,0,0]})"));
  order();
  // The letter has settled the two steps of February. In March step 0 can be taken anew, once the
  // new order has reached it.
  ask(Ask::TakeActivityAward, {Activity::HolidayRecharge, 0});
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":300,"2":[1,1,0,0,0,0,0]})"));
  EXPECT_THAT(state(Activity::HolidayRecharge), ElementsAre(R"({"1":300,"2":[2,1,0,0,0,0,0]})"));
}
