/*
 * Plays one guest against a real server by messages. A test gives tom a state, sends a request and
 * reads the answers; a further call of hear takes a further message of that type, so the calls
 * follow the order in which the answers come. Purse messages carry changes rather than totals, and
 * a refusal comes as ErrorResMsg. The later tests on ClockTest stop the clock and move it by hand,
 * so that hours and days pass at once.
 */
#include <atomic>

#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/player/LvAndExpInfo.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Buildings.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/formation.pb.h"
#include "proto/hero.pb.h"
#include "proto/home.pb.h"
#include "proto/item.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "tests/server/Playing.h"
#include "tests/server/StandingClock.h"

using testing::ElementsAre;

using PlayingTest = Playing;

TEST_F(PlayingTest, tellsANewcomerEverythingInOrder) {
  ASSERT_TRUE(tom.arrive("tom"));
  // The list holds the types heard on the way, the awaited one included, so a message that is
  // added, dropped or moved breaks this test.
  EXPECT_THAT(tom.hearUntil<msg::HeroHireResMsg>(),
              ElementsAre("msg.TheTimeResMsg", "msg.SystemActiveResMsg", "msg.IntResMsg", "msg.ZhenfaResMsg",
                          "msg.HeroListResMsg", "msg.ItemListResMsg", "msg.ProtectItemDescListResMsg",
                          "msg.ConsumeListResMsg", "msg.BookResMsg", "msg.BookUpgradeResMsg",
                          "msg.BuildingListResMsg", "msg.MiningResMsg", "msg.CommanderResMsg",
                          "msg.HeroLotteryResMsg", "msg.HeroHireResMsg"));
}

TEST_F(PlayingTest, aHeroGetsStrongerByWhatHeWears) {
  // Neither item names a cell, so both lie in cell 0: item 1 in the bag, item 2 in the hero's
  // weapon cell.
  play({{"items",
         {{{"id", 1}, {"type", ItemType::Weapon}, {"row", 5}, {"container", Bag::Equip}},
          {{"id", 2}, {"type", ItemType::Weapon}, {"row", 1}, {"container", ROLE_HERO}}}}});
  // The numbers are the container and cell the item leaves, then the container and cell it goes
  // to. Cell 1 of a hero is for armour.
  ask(Ask::MoveItem, {Bag::Equip, 0, ROLE_HERO, 1});
  EXPECT_TRUE(refused()) << "a weapon is no armour";
  ask(Ask::MoveItem, {Bag::Equip, 0, 12, 0});
  EXPECT_TRUE(refused()) << "hero 12 belongs to somebody else";

  ask(Ask::MoveItem, {Bag::Equip, 0, ROLE_HERO, 0});
  auto moves = tom.hear<msg::ItemMoveResMsg>();
  ASSERT_TRUE(moves);
  // Two weapons change places, so two moves are told: first item 1 going to the hero, then the one
  // he wore going to the bag.
  ASSERT_EQ(moves->itemmove_size(), 2);
  EXPECT_EQ(moves->itemmove(0).signalid(), 1);
  EXPECT_EQ(moves->itemmove(1).tocontainerid(), Bag::Equip);
  int strong = tom.hear<msg::HeroListResMsg>()->hero(0).attack();

  // Nothing lies in cell 7, so this time the weapon comes off without another taking its place,
  // and the attack must fall.
  ask(Ask::MoveItem, {ROLE_HERO, 0, Bag::Equip, 7});
  EXPECT_LT(tom.hear<msg::HeroListResMsg>()->hero(0).attack(), strong);
}

TEST_F(PlayingTest, whatIsTakenOffFindsACellWhereverItIsPut) {
  play({{"items",
         {{{"id", 1}, {"type", ItemType::Weapon}, {"row", 5}, {"container", ROLE_HERO}},
          {{"id", 2}, {"type", ItemType::Armor}, {"row", 1}, {"container", Bag::Equip}},
          {{"id", 3}, {"type", ItemType::MagicWeapon}, {"row", 1}, {"container", ROLE_HERO}, {"cell", 2}}}}});
  msg::MagicStageReqMsg sale;
  sale.set_signalid(3);
  sale.set_msgtype(MagicAction::Sell);
  tom.send(sale);
  EXPECT_TRUE(refused()) << "it is worn";

  // Cell 0 holds the armour, which can't go where a weapon was, and BagSize::Equip lies just past
  // the last cell. Both times the weapon must end in cell 1, the first one free.
  for (const int cell : {0, int(BagSize::Equip)}) {
    ask(Ask::MoveItem, {ROLE_HERO, 0, Bag::Equip, cell});
    const auto moves = tom.hear<msg::ItemMoveResMsg>();
    ASSERT_TRUE(moves) << cell;
    EXPECT_EQ(moves->itemmove_size(), 1) << "the armour stays where it is";
    EXPECT_EQ(moves->itemmove(0).tocontainerindex(), 1);
    // He puts it on again, so that the second round starts from the same state as the first.
    ask(Ask::MoveItem, {Bag::Equip, 1, ROLE_HERO, 0});
    ASSERT_TRUE(tom.hear<msg::ItemMoveResMsg>());
  }
}

TEST_F(PlayingTest, whatIsTakenOffIsNotExchangedForWhatHasJustCome) {
  play({{"items",
         {{{"id", 1}, {"type", ItemType::Weapon}, {"row", 20}, {"container", ROLE_HERO}},
          {{"id", 2}, {"type", ItemType::Weapon}, {"row", 0}, {"container", Bag::Equip}}}}});
  // Both items are weapons and could change places. With 1 as a fifth number they don't: a single
  // move is told, to cell 1, and the weapon in cell 0 stays in the bag.
  ask(Ask::MoveItem, {ROLE_HERO, 0, Bag::Equip, 0, 1});
  const auto moves = tom.hear<msg::ItemMoveResMsg>();
  ASSERT_TRUE(moves);
  EXPECT_EQ(moves->itemmove_size(), 1);
  EXPECT_EQ(moves->itemmove(0).tocontainerindex(), 1);
}

TEST_F(PlayingTest, strengtheningHasAPriceAndALimit) {
  // Coins and stones would pay for more than one step, so it is the level of 2 that stops the
  // second.
  play({{"level", 2},
        {"purse", {{"coin", 100000}, {"strengthenStone", 1000}}},
        {"items",
         {{{"id", 1}, {"type", ItemType::Armor}, {"row", 1}, {"container", ROLE_HERO}, {"cell", 1}}}}});
  ask(Ask::StrengthenEquip, {ROLE_HERO, 1});
  auto cost = tom.hear<msg::PropertiesResMsg>();
  ASSERT_TRUE(cost);
  // Below zero because the message tells what was spent, not what is left of the 100000.
  EXPECT_LT(cost->coin(), 0);
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemid(), 2);
  ask(Ask::StrengthenEquip, {ROLE_HERO, 1});
  EXPECT_TRUE(refused()) << "no equipment is above its player's level";
}

TEST_F(PlayingTest, aSoldItemIsGoneForItsPrice) {
  play({{"items",
         {{{"id", 1}, {"type", ItemType::Weapon}, {"row", 9}, {"container", Bag::Equip}, {"cell", 3}}}}});
  ask(Ask::SellEquip, {Bag::Equip, 3});
  // An itemid of -1 tells the client that the item no longer exists.
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemid(), -1);
  EXPECT_GT(tom.hear<msg::PropertiesResMsg>()->coin(), 0);
  // The cell is empty now, and an empty cell is refused rather than paid for again.
  ask(Ask::SellEquip, {Bag::Equip, 3});
  EXPECT_TRUE(refused());
}

TEST_F(PlayingTest, starsTeachLeadSkills) {
  // Ten souls pay for star 7, and what is left of them does not pay for star 8.
  play({{"star", 7}, {"purse", {{"battleSoul", 10}}}});
  ask(Ask::LightStar, {7});
  EXPECT_THAT(tom.hear<msg::BookResMsg>()->skillids(), ElementsAre(1903, 1904));
  ask(Ask::LightStar, {8});
  EXPECT_TRUE(refused()) << "the souls are spent";

  msg::ZhenfaReqMsg wish;
  wish.set_skillid(1904);
  tom.send(wish);
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->roleheroid(), 902);
  // A skill he hasn't learnt does not clear his choice: the answer still names 902, the hero that
  // came with 1904.
  wish.set_skillid(1905);
  tom.send(wish);
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->roleheroid(), 902) << "not learnt yet";
}

TEST_F(PlayingTest, aNewFormationSeatsTheHeroesOfTheOneInUse) {
  // Seats are counted from 0, so 12 stands on seat 1 and 900 on seat 5. The list may be shorter
  // than the 16 seats of a formation.
  play({{"heroes", {{{"id", 900}}, {{"id", 12}}, {{"id", 13}}}},
        {"prestigeLevel", 1},
        {"purse", {{"prestige", 230}}},
        {"lineUps", {{{"formation", 1}, {"seats", {0, 12, 0, 0, 0, 900}}}}}});
  ask(Ask::RaisePrestige, {});
  // In a position -1 is a closed seat and 0 an open one with nobody on it. Heroes move by the rank
  // of their open seat: formation 1 has 1, 2, 5, 6, 9 open and formation 2 has 1, 4, 6, 9, 11. So
  // 12 goes from the first to the first, seat 1, and 900 from the third to the third, seat 6.
  const std::string opened = tom.hear<msg::ZhenfaResMsg>()->list(1).position();
  EXPECT_EQ(opened, "-1,12,-1,-1,0,-1,900,-1,-1,0,-1,0,-1,-1,-1,-1");

  // Sends line-ups for formations 1, 2 and so on in the order given, names the one in use, and
  // returns what the server then tells of formation 2.
  const auto save = [this](int inUse, const std::vector<std::string>& seats) {
    msg::ZhenfaReqMsg wish;
    wish.set_currentlyzhenfaid(inUse);
    for (int formation = 0; const std::string& each : seats) {
      msg::ZhenfaParams& lineUp = *wish.add_params();
      lineUp.set_id(++formation);
      lineUp.set_position(each);
    }
    tom.send(wish);
    return tom.hear<msg::ZhenfaResMsg>()->list(1).position();
  };
  const std::string joined = "-1,12,13,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1",
                    alone = "-1,0,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1";
  // The second line-up is just what the server told him before, so it doesn't count as his own
  // choice. Formation 2 goes on following formation 1, where 13 has joined on the second open
  // seat, and so he appears on seat 4.
  EXPECT_EQ(save(1, {joined, opened}), "-1,12,-1,-1,13,-1,900,-1,-1,0,-1,0,-1,-1,-1,-1")
      << "he has only looked at it";
  // No line-ups are sent, only the change to formation 2. Using it is what makes its seats his
  // own.
  EXPECT_EQ(save(2, {}), "-1,12,-1,-1,13,-1,900,-1,-1,0,-1,0,-1,-1,-1,-1");
  // Formation 1 now holds 900 alone, but formation 2 no longer follows it and keeps 12 and 13.
  EXPECT_EQ(save(1, {alone}), "-1,12,-1,-1,13,-1,900,-1,-1,0,-1,0,-1,-1,-1,-1") << "and now it is his own";
  const std::string aloneToo = "-1,0,-1,-1,0,-1,900,-1,-1,0,-1,0,-1,-1,-1,-1";
  // This one differs from what he was told, so it is taken as sent, even though formation 1 has 12
  // and 13 again.
  EXPECT_EQ(save(1, {joined, aloneToo}), aloneToo) << "as he wishes";
}

// Closed seats were written down, and whoever stood alone had yet to be joined.
TEST_F(PlayingTest, lineUpsOfOlderWorldsAreAsTheyWere) {
  // Here the seats are stored with -1 for the closed ones, and formation 2 is in use. Formation 1
  // has 900 alone, which counts as never arranged.
  play({{"heroes", {{{"id", 900}}, {{"id", 12}}}},
        {"formation", 2},
        {"lineUps",
         {{{"formation", 1}, {"seats", {-1, 0, 0, -1, -1, 900, 0, -1, -1, 0, -1, -1, -1, -1, -1, -1}}},
          {{"formation", 2}, {"seats", {-1, 12, -1, -1, 0, -1, 900, -1, -1, 0, -1, 0, -1, -1, -1, -1}}}}}});
  // An empty request changes nothing and is answered with the line-ups as they stand.
  tom.send(msg::ZhenfaReqMsg());
  const auto told = tom.hear<msg::ZhenfaResMsg>();
  // 12 has joined from formation 2, first open seat to first open seat, and 900 stands on the
  // third in both.
  EXPECT_EQ(told->list(0).position(), "-1,12,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
  EXPECT_EQ(told->list(1).position(), "-1,12,-1,-1,0,-1,900,-1,-1,0,-1,0,-1,-1,-1,-1");
}

TEST_F(PlayingTest, onlyThePlayersOwnHeroesStandInALineUpAndOnlyOnOpenSeats) {
  play({{"heroes", {{{"id", 900}}, {{"id", 12}}}}});
  // Sends one line-up for formation 1 and returns what the server tells of it afterwards, which
  // after a bad wish is the line-up of before.
  const auto save = [this](const std::string& seats) {
    msg::ZhenfaReqMsg wish;
    wish.set_currentlyzhenfaid(1);
    msg::ZhenfaParams* lineUp = wish.add_params();
    lineUp->set_id(1);
    lineUp->set_position(seats);
    tom.send(wish);
    const std::string saved = tom.hear<msg::ZhenfaResMsg>()->list(0).position();
    EXPECT_TRUE(tom.hear<msg::HeroListResMsg>()) << "by which the client sums up its power";
    return saved;
  };
  const std::string rest = ",-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1", good = "-1,12,900" + rest;
  EXPECT_EQ(save(good), good);
  // In turn: 12 stands twice, 13 isn't his, 12 is on the closed seat 0, 900 is missing, the list
  // is too short, it is no list, and it is empty. Each must leave the good line-up untouched, so
  // the order of these wishes doesn't matter.
  for (const std::string& seats : {"-1,12,12" + rest, "-1,13,900" + rest, "12,0,900" + rest, "-1,0,12" + rest,
                                   std::string("-1,900,12"), std::string("x"), std::string()})
    EXPECT_EQ(save(seats), good) << seats;
}

TEST_F(PlayingTest, aLineUpIsSavedThoughASeatHasOpenedAndSomebodyLeftMeanwhile) {
  play({{"heroes", {{{"id", 900}}, {{"id", 12}}}}, {"dismissed", {{{"id", 13}}}}});
  msg::ZhenfaReqMsg wish;
  wish.set_currentlyzhenfaid(1);
  msg::ZhenfaParams& lineUp = *wish.add_params();
  lineUp.set_id(1);
  // Seat 2 names 13, who is among the dismissed, and seat 9 is sent as closed though it is open.
  // Neither spoils the wish: both seats come back as 0, and 12 and 900 stay where he put them.
  lineUp.set_position("-1,12,13,-1,-1,900,0,-1,-1,-1,-1,-1,-1,-1,-1,-1");
  tom.send(wish);
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->list(0).position(),
            "-1,12,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
}

TEST_F(PlayingTest, aHigherReputationOpensSeatsAndFormations) {
  // Prestige of 250 reaches level 2 but not level 3, so the second request is refused.
  play({{"prestigeLevel", 1}, {"purse", {{"prestige", 250}}}});
  ask(Ask::RaisePrestige, {});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->prestigelevel(), 2);
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->list_size(), 2);
  ask(Ask::RaisePrestige, {});
  EXPECT_TRUE(refused());
  ask(Ask::TakeSalary, {});
  // The salary is that of level 2, since he was raised before he asked for it.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 4400);
  ask(Ask::TakeSalary, {});
  EXPECT_TRUE(refused()) << "one salary a day";
}

TEST_F(PlayingTest, theMagicWeaponOfAReputationIsAnnounced) {
  play({{"purse", {{"prestige", 70}}}});
  ask(Ask::RaisePrestige, {});
  const auto weapon = tom.hear<msg::ItemInfoResMsg>();
  EXPECT_EQ(weapon->itemtype(), ItemType::MagicWeapon);
  EXPECT_EQ(weapon->source(), ItemSource::Granted);
}

TEST_F(PlayingTest, theAdviserStudiesWhileThereIsSomethingToRead) {
  play({{"purse", {{"peach", 1}}}});
  ask(Ask::OfferToAdviser, {1});
  auto result = tom.hear<msg::CommanderOfferResMsg>();
  ASSERT_TRUE(result);
  auto adviser = tom.hear<msg::CommanderResMsg>();
  // Levels are paid out of exp. If the offering was enough for level 2, less is left than was
  // gained; if not, he still has exactly the gain, for he began with nothing.
  EXPECT_TRUE(adviser->level() > 1 || adviser->exp() == result->exp());
  ask(Ask::OfferToAdviser, {1});
  EXPECT_TRUE(refused());
}

TEST_F(PlayingTest, everyTitleBringsTheAdviserASkill) {
  // At level 50 with 22'090 exp he is so close to the next level that one peach takes him there.
  play({{"purse", {{"peach", 1}}},
        {"adviser", {{"level", 50}, {"exp", 22'090}, {"skills", {3, 1, 5, 2, 4}}}}});
  ask(Ask::OfferToAdviser, {1});
  const auto adviser = tom.hear<msg::CommanderResMsg>();
  ASSERT_EQ(adviser->level(), 51);
  // Skill 1 is the lowest and sits second, so 6 takes the second seat and the other four stay in
  // theirs.
  EXPECT_THAT(adviser->skillseq(), ElementsAre(3, 6, 5, 2, 4)) << "in the seat of the lowest";
}

TEST_F(PlayingTest, anAdviserRisesByHimselfWhenHisLevelsHaveBecomeCheaper) {
  const auto& levels = table<ArmyAdviserLevelInfo>();
  // His level is left at the first, while his exp covers levels 1 and 2 and 7 more. The costs come
  // from the table, so the test holds when they change.
  play({{"adviser", {{"exp", levels.find(1)->exp + levels.find(2)->exp + 7}}}});
  // Swapping a seat with itself changes nothing, but it is answered with the adviser's state.
  ask(Ask::SwapAdviserSkills, {0, 0});
  const auto adviser = tom.hear<msg::CommanderResMsg>();
  EXPECT_EQ(adviser->level(), 3);
  EXPECT_EQ(adviser->exp(), 7);
}

TEST_F(PlayingTest, aPlayerRisesByHimselfWhenHisLevelsHaveBecomeCheaper) {
  // The exp covers the whole of level 20 and 7 more, so he must be told level 21 with 7 left.
  play({{"level", 20}, {"exp", table<LvAndExpInfo>().find(20)->exp + 7}});
  const auto player = tom.comeBack("tom");
  EXPECT_EQ(player->level(), 21);
  EXPECT_EQ(player->exp(), 7);
}

TEST_F(PlayingTest, timeOnlineIsKeptWhenTheServerStops) {
  play({});
  // Reads the file itself and not the server's memory, with 0 if the day has no such entry yet.
  const auto online = [this] {
    return json::parse(content(folder / "players/10001.json")).value("/today/online"_json_pointer, 0);
  };
  const int before = online();
  // This test runs on real time. Time online is kept in seconds, so the pause has to be longer
  // than one for the count to rise.
  std::this_thread::sleep_for(1200ms);
  server.reset();
  EXPECT_GT(online(), before);
}

// StandingClock stands first among the bases, so the clock is already stopped when the server's
// side is built and is let go only after that is gone.
class ClockTest : protected StandingClock, public PlayingTest {
 protected:
  ClockTest() : StandingClock(1'800'000'000'000) {}  // 8 o'clock
};

TEST_F(ClockTest, aBuildingWorksForItsTime) {
  play({{"purse", {{"anima", 1000}, {"gold", 1}}}});
  ask(Ask::Produce, {Building::Coin, 4});
  EXPECT_TRUE(refused()) << "only the farm grows that";
  // The third number is the price he was shown. It must match the real one, 40, or nothing is
  // begun, so he never pays a price he hasn't seen.
  ask(Ask::Produce, {Building::Coin, 1, 39});
  EXPECT_TRUE(refused()) << "he has read another price";
  ask(Ask::Produce, {Building::Coin, 1, 40});
  EXPECT_EQ(tom.hear<msg::BuildingResMsg>()->producetime(), now);
  ask(Ask::Produce, {Building::Coin, 2});
  EXPECT_TRUE(refused()) << "one thing at a time";
  // The work takes 1800 seconds. One second before that it is refused, and at exactly 1800 it can
  // be harvested.
  now += 1799 * 1000;
  ask(Ask::Harvest, {Building::Coin});
  EXPECT_TRUE(refused()) << "not ready";
  now += 1000;
  ask(Ask::Harvest, {Building::Coin});
  // A time of 0 means that the building is idle again.
  EXPECT_EQ(tom.hear<msg::BuildingResMsg>()->producetime(), 0);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 2000);

  // He has 1 gold, too little for the 8 of four hours but enough for the shorter work below.
  ask(Ask::ProduceForGold, {2, Building::Coin, 2});
  EXPECT_TRUE(refused()) << "four hours cost 8 gold";
  ask(Ask::ProduceForGold, {2, Building::Coin, 1, 39});
  EXPECT_TRUE(refused()) << "for provisions too";
  ask(Ask::ProduceForGold, {2, Building::Coin, 1, 40});
  // The clock hasn't moved: gold brings the harvest at once. First the gold spent is told, then
  // the same 2000 coins that waiting brought.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -1);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 2000);
  const auto quests = tom.hear<msg::DailyQuestResMsg>();
  EXPECT_EQ(quests->quests(0).actions(2).nowcount(), 2) << "both were harvests";
}

TEST_F(ClockTest, theFarmIsHarvestedByThePiece) {
  play({});
  // A piece takes 1800 seconds, so 9000 make five, and at 30 anima each they bring 150.
  now += 9000 * 1000;  // five of its 16 pieces
  ask(Ask::Harvest, {Building::Anima});
  // The farm needs no new order: its time starts again at the harvest.
  EXPECT_EQ(tom.hear<msg::BuildingResMsg>()->producetime(), now);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->anima(), 150);
}

TEST_F(ClockTest, provisionsThatFindNoRoomAreNotTold) {
  play({{"purse", {{"anima", MOST_ANIMA - 100}}}});
  now += 9000 * 1000;
  ask(Ask::Harvest, {Building::Anima});
  // The five pieces are worth 150, but there is room for 100 only, and the client must add up what
  // he really got.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->anima(), 100);
}

TEST_F(ClockTest, moraleComesBackWithTime) {
  // A point comes back every 10 minutes. After 15 there is one more, 29 of 30, and the next is due
  // in 5 minutes.
  play({{"morale", {{"points", 28}, {"since", now.load() - 15 * MINUTE}}}});
  ask(Ask::MoraleIsDue, {});
  EXPECT_THAT(tom.hear<msg::IntResMsg>()->params(), ElementsAre(29, 30, 5 * MINUTE));
  now += HOUR;
  ask(Ask::MoraleIsDue, {});
  // Six more points would be due after an hour, but 30 is the most he can have; -1 says that no
  // further one is awaited.
  EXPECT_THAT(tom.hear<msg::IntResMsg>()->params(), ElementsAre(30, 30, -1));
}

TEST_F(ClockTest, whoeverTrainsInHisCityTrainsOnWhileHeIsAway) {
  play({});
  const int64_t begun = now;
  ask(Ask::StartIdleTraining, {});
  EXPECT_EQ(tom.hear<msg::KeepOLResMsg>()->time(), begun);
  now += 10 * MINUTE;
  // Had this begun anew, the ten minutes before it would be lost and the time below would be later
  // than begun.
  ask(Ask::StartIdleTraining, {});  // it goes on as it began
  const auto later = tom.comeBack("tom");
  EXPECT_EQ(later->keepoltime(), begun);
  EXPECT_EQ(later->keepolexp(), 1490);
  ask(Ask::EndIdleTraining, {});
  // Changes without exp may come before the one that is wanted. The loop also ends on null, when
  // nothing more is heard, and the assertion below catches that.
  auto gain = tom.hear<msg::PropertiesResMsg>();
  while (gain && !gain->has_exp()) gain = tom.hear<msg::PropertiesResMsg>();
  ASSERT_TRUE(gain);
  EXPECT_EQ(gain->exp(), 1490);
}

TEST_F(ClockTest, whoeverLeavesTrainsAsSoonAsHeHasACity) {
  // Without a city comes first, because play enrols the account that playAgain comes back to.
  for (const bool hasCity : {false, true}) {
    hasCity ? playAgain(preparedPlayer(json{{"functions", allFunctions()}}.dump()))
            : play({{"functions", json::array()}});
    tom.leave();
    server.reset();  // it may not have heard of that yet
    // The time passes while no server runs, so the training has to be reckoned from what was
    // saved.
    now += 10 * MINUTE;
    open();
    EXPECT_EQ(tom.comeBack("tom")->keepolexp(), hasCity ? 1490 : 0);
  }
}

TEST_F(ClockTest, beingOnlinePaysFiveTimesADay) {
  // The date is the clock's own day, or the 3600 seconds would be cleared as yesterday's. They
  // make 60 minutes, just enough for the last of the five awards.
  play({{"today", {{"date", 20270115}, {"online", 3600}}}});
  ask(Ask::Activities, {});
  EXPECT_TRUE(tom.hear<msg::ActiveInfoResMsg>());
  for (const int minutes : {5, 10, 20, 30, 60}) {
    ask(Ask::TakeActivityAward, {Activity::Online, minutes});
    const auto states = tom.hear<msg::ActiveInfoResMsg>();
    ASSERT_TRUE(states) << minutes;
    // The state is JSON inside a string, in which 1 stands beside the minutes whose award he has
    // just taken.
    EXPECT_THAT(states->activeinfo(0).param(0), testing::HasSubstr("\"" + std::to_string(minutes) + "\":1"));
  }
  ask(Ask::TakeActivityAward, {Activity::Online, 60});
  EXPECT_TRUE(refused());
}

TEST_F(ClockTest, aNewDayBeginsWhileThePlayerPlaysOn) {
  play({{"today", {{"date", 20270115}, {"uses", {{VipFunc::MoneyTree, 3}}}}}});
  // He sends nothing after this: the server must notice the new day itself and tell him of it.
  now += DAY;
  // The time of the league battle has to be reckoned anew too, or it would lie in the past.
  EXPECT_GT(tom.hear<msg::TheTimeResMsg>()->time(EventTime::LeagueBattle), now);
  EXPECT_EQ(tom.hear<msg::ConsumeListResMsg>()->list(0).nowcount(), 0);
}

TEST_F(ClockTest, whatTasksOfADayHaveEarnedComesByLetter) {
  // With numbers as keys this becomes an array of pairs, a task and how often it was done, and not
  // a JSON object.
  const json done = {{1, 1}, {2, 1}, {3, 3}, {4, 3}, {5, 1}, {6, 1}, {15, 1}, {7, 3}};  // the first two
  play({{"today", {{"date", 20270115}, {"quests", {{"done", done}, {"taken", {1}}}}}}});
  now += DAY;
  const auto letter = tom.hear<msg::MailInfoResMsg>();
  ASSERT_TRUE(letter);
  // The first award is marked as taken, so the letter brings the second alone.
  EXPECT_EQ(letter->attachment(), R"({"9":{"id":"0","num":40}})");
  // The letter has paid for it, so it can't be fetched a second time.
  ask(Ask::TakeDailyAward, {2});
  EXPECT_TRUE(refused());

  // Now the same for somebody who is away when the day ends. By the moved clock it is 16 January,
  // so his three tasks count as today's.
  Player player = preparedPlayer("{}");
  player.today = {.date = 20270116, .quests = {.done = {{1, 1}, {2, 1}, {3, 3}}}};
  playAgain(player);
  server.reset();
  // Three days pass without a server, and the award he had earned must still be waiting when he
  // comes back.
  now += 3 * DAY;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  const auto letters = tom.hear<msg::MailListResMsg>();
  ASSERT_TRUE(letters);
  // The text of the message shows the attachment with its quotes escaped, hence the backslashes.
  EXPECT_THAT(letters->ShortDebugString(), testing::HasSubstr(R"({\"1\":{\"id\":\"0\",\"num\":50000}})"));
}

// He begins the 15th. On the 14th his date is one day ahead, and nothing is given. On the 13th it
// is two days ahead, which is taken for a clock that was wrong, and a day begins.
TEST_F(ClockTest, aClockThatIsSetBackGivesNoDayTwice) {
  Player player;
  EXPECT_TRUE(beginDay(player));
  now -= DAY;
  EXPECT_FALSE(beginDay(player));
  now -= DAY;
  EXPECT_TRUE(beginDay(player)) << "it ran ahead, and he need not wait until then";
}

TEST_F(ClockTest, nobodyIsCalledToWhatHeCannotAttend) {
  // A notice has the minute of the day as its id, so half past seven in the evening is 19 * 60 +
  // 30 = 1170. The greeting has 0.
  constexpr int LEAGUE = 5, GREETING = 0, HALF_PAST_SEVEN = 19 * 60 + 30;
  play({{"functions", {LEAGUE}}});
  const auto notices = tom.hear<msg::NoticeResMsg>();
  ASSERT_TRUE(notices);
  std::vector<int> told;
  for (const msg::NoticeInfo& notice : notices->list()) told.push_back(notice.id());
  EXPECT_THAT(told, ElementsAre(HALF_PAST_SEVEN, GREETING));
}

TEST_F(ClockTest, aPlayerIsGreetedOnceADay) {
  // If no notices come at all, that counts as not greeted.
  const auto isGreeted = [this] {
    const auto notices = tom.hear<msg::NoticeResMsg>();
    return notices && std::ranges::count(notices->list(), 0, &msg::NoticeInfo::id);
  };
  play({{"level", 5}});
  EXPECT_TRUE(isGreeted());
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_FALSE(isGreeted()) << "his line was broken";
  server.reset();
  now += DAY;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_TRUE(isGreeted());
}

TEST_F(PlayingTest, aMagicWeaponRisesForMerit) {
  play({{"purse", {{"merit", 30}}},
        {"items", {{{"id", 1}, {"type", ItemType::MagicWeapon}, {"row", 1}, {"container", Bag::Equip}}}}});
  auto change = [this](int action, int way = 0) {
    msg::MagicStageReqMsg wish;
    wish.set_signalid(1);
    wish.set_msgtype(action);
    // The way is sent for a downgrade only; otherwise the field stays unset.
    if (way) wish.set_downtype(way);
    tom.send(wish);
  };
  change(MagicAction::Downgrade, 1);
  EXPECT_TRUE(refused()) << "it is at its first level";
  for (int level : {2, 3}) {
    change(MagicAction::Upgrade);
    auto state = tom.hear<msg::MagicStageResMsg>();
    EXPECT_EQ(state->level(), level);
    EXPECT_EQ(state->hasproperty(0).value(), "64") << "50 attack and 14 more";
  }
  change(MagicAction::Upgrade);
  EXPECT_TRUE(refused()) << "the merit is spent";
  change(MagicAction::Downgrade, 1);
  // The two upgrades took all 30 merit. Going down this way leads straight from level 3 to level 1
  // and gives back 30 * 9 / 10 = 27, told as minstone.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->minstone(), 27) << "nine tenths of it come back";
  EXPECT_EQ(tom.hear<msg::MagicStageResMsg>()->level(), 1);
  change(MagicAction::Sell);
  EXPECT_EQ(tom.hear<msg::MagicStageResMsg>()->msgtype(), MagicAction::Sell);
  // The weapon no longer exists, so its id is refused.
  change(MagicAction::Sell);
  EXPECT_TRUE(refused());
}

TEST_F(PlayingTest, experienceBecomesBattleSoulsSoOftenADay) {
  constexpr int FOR_GOLD = 0, FOR_EXPERIENCE = 1;
  // His exp is the price of the first soul and of the second, which is dearer, added together.
  play({{"level", 30}, {"exp", 17'405 + 23'120}, {"purse", {{"gold", 10}}}});
  ask(Ask::ForgeSoul, {FOR_EXPERIENCE});
  // The list begins with function 1, so a function stands at its number less one.
  EXPECT_EQ(tom.hear<msg::ConsumeListResMsg>()->list(VipFunc::ForgeSoul - 1).nowcount(), 1);
  const auto plain = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(plain->exp(), -17'405);
  ask(Ask::ForgeSoul, {FOR_GOLD});
  // Two changes follow each other: the gold is told first, then the exp and the souls together.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -10);
  const auto rich = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(rich->exp(), -23'120);
  EXPECT_GT(rich->battlesoul(), plain->battlesoul());
  ask(Ask::ForgeSoul, {FOR_EXPERIENCE});
  EXPECT_TRUE(refused()) << "twice without VIP";
}

TEST_F(PlayingTest, gemsGoIntoTheirHolesAndGrowThere) {
  auto item = [](int id, int type, int row, int container, int cell) {
    return json{{"id", id}, {"type", type}, {"row", row}, {"container", container}, {"cell", cell}};
  };
  constexpr int SLOT = 3, TALISMAN = 10'001, GEM = 10'002, OTHER = 10'003;
  play({{"purse", {{"gemFragments", 100}, {"gold", 10}}},
        {"items",
         {item(TALISMAN, ItemType::Talisman, 1, ROLE_HERO, SLOT), item(GEM, ItemType::Gem, 1, Bag::Gem, 0),
          item(OTHER, ItemType::Gem, 1, Bag::Gem, 1)}}});
  // The numbers are the gem's bag and cell, the hero and the cell of the talisman he wears, and
  // last the hole, counted from 0.
  ask(Ask::SetGem, {Bag::Gem, 0, ROLE_HERO, SLOT, 0});
  auto moves = tom.hear<msg::ItemMoveResMsg>();
  ASSERT_TRUE(moves);
  // A talisman is itself the container of its gems, under its own item id, and the hole is the
  // cell in it.
  EXPECT_EQ(moves->itemmove(0).tocontainerid(), TALISMAN);
  EXPECT_EQ(moves->itemmove(0).tocontainerindex(), 0);
  auto talisman = tom.hear<msg::ProtectItemDescListResMsg>()->protectitemdesc(0);
  EXPECT_EQ(talisman.jewelcount(), 1);
  EXPECT_THAT(talisman.effect(), testing::StartsWith("1,30,1,100;")) << "the gem is purple";

  ask(Ask::TrainGem, {ROLE_HERO, SLOT, GEM, 0});
  EXPECT_GT(tom.hear<msg::JewelDescListResMsg>()->jewel(0).exp(), 0);
  ask(Ask::TrainGem, {ROLE_HERO, SLOT, GEM, 0});
  EXPECT_TRUE(refused());

  // GEM still sits in that hole. It does not return to the bag but becomes fragments, told as
  // piece1, before OTHER moves in.
  ask(Ask::SetGem, {Bag::Gem, 1, ROLE_HERO, SLOT, 0});
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->signalid(), GEM) << "the old one is taken apart";
  EXPECT_GT(tom.hear<msg::PropertiesResMsg>()->piece1(), 0);
  EXPECT_EQ(tom.hear<msg::ItemMoveResMsg>()->itemmove(0).signalid(), OTHER);
  ask(Ask::RemoveGem, {ROLE_HERO, SLOT, 0});
  moves = tom.hear<msg::ItemMoveResMsg>();
  // A gem that is taken out, unlike one that is replaced, comes back whole.
  EXPECT_EQ(moves->itemmove(0).tocontainerid(), Bag::Gem);
  ask(Ask::TakeApart, {ROLE_HERO, SLOT, 0, 0});
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemid(), -1);
}
