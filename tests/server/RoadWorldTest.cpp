/*
 * Carts are sent along the road in a world without clients, on a clock that the tests move by
 * hand. A test settles players or lords, lets them act in their sessions, then moves the clock and
 * has the course do in one go whatever fell due. What is checked afterwards are purses, mails and
 * the day's earnings or, for whole days with many lords, counts and shares within wide bounds.
 */
#include <nlohmann/json.hpp>

#include "proto/Battle.h"
#include "server/Dice.h"
#include "server/battle/Contest.h"
#include "server/escort/Escorts.h"
#include "server/league/League.h"
#include "tests/server/OwnWorld.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

constexpr int64_t PLAYER = 10001;

// The road through whole days.
class RoadWorldTest : public OwnWorld {
 protected:
  RoadWorldTest() {
    dice().seed(1);
    // Their fights in the arena would take long.
    world->shared.at("ladder")->read(R"({"hasAllLords": true})");
  }

  void settlePlayer(int64_t id = PLAYER, int league = 0) {
    Player player = prepared("challenger");
    player.id = id;
    player.name += std::to_string(id);
    player.purse.gold = 400;
    player.allegiance.league = league;
    world->settle(std::move(player));
  }
  void act(const std::function<void(Session&)>& deed, int64_t id = PLAYER) {
    ASSERT_TRUE(world->act("test", [&] { deed(world->session(id)); }));
  }
  const Player& player() const { return *world->known(PLAYER); }
  // However long the time, goOn is called once, so it has to catch up with the departures,
  // arrivals and midnights in between.
  void pass(int64_t time) {
    now += time;
    course.goOn();
  }
  int onRoad() const {
    return static_cast<int>(std::ranges::count_if(
        world->everybody(), [](const Player* player) { return player->escort.since > 0; }));
  }

  Course course{*world};
};

}  // namespace

TEST_F(RoadWorldTest, fellowsOfALeagueMakeACartWorthMore) {
  constexpr int LEAGUE = 7;
  now += 11 * HOUR;
  for (int i = 0; i < 5; ++i) settlePlayer(PLAYER + i, LEAGUE);
  act([&](Session& first) {
    changeLeagues(first.world).all[LEAGUE] = {.number = LEAGUE, .officers = {PLAYER}};
  });
  std::vector<int> coins;
  for (int i = 0; i < 5; ++i) {
    act([](Session& owner) { sendOff(owner); }, PLAYER + i);
    coins.push_back(bringsNow(*world->known(PLAYER + i)));
  }
  // Each earlier fellow adds a fifth of 32500, which is 6500, up to three: 32500 + 3 * 6500 =
  // 52000, and the fourth adds nothing.
  EXPECT_THAT(coins, ElementsAre(32500, 39000, 45500, 52000, 52000));
}

TEST_F(RoadWorldTest, cheersAndAFriendMakeItsGuardsFightHarder) {
  now += 11 * HOUR;
  settlePlayer();
  settlePlayer(PLAYER + 1);
  settlePlayer(PLAYER + 2);
  act([](Session& owner) {
    owner.player.escort.cheers = 2;
    sendOff(owner, PLAYER + 1);
  });
  msg::BattleReqMsg wish;
  wish.set_relateduid(PLAYER);
  const auto guards = [&wish](Session& robber) {
    return contestOf(BattleType::Escort)->opponents(robber, wish);
  };
  act([&](Session& robber) { EXPECT_DOUBLE_EQ(guards(robber).vigour, 1.6); }, PLAYER + 2);
  act([&](Session& friendly) { EXPECT_TRUE(guards(friendly).fighters.empty()); }, PLAYER + 1);
}

TEST_F(RoadWorldTest, threeRedCartsComeHomeByThemselves) {
  settlePlayer();
  now += 13 * HOUR + 45 * MINUTE;  // one leaves now, and the others in the evening
  act([](Session& session) { setAutomatic(session, 2); });
  EXPECT_EQ(player().purse.gold, 0);
  pass(5 * HOUR);
  EXPECT_EQ(earnedOn(dateOf(wallClock()), player()), 3 * 97'500);
  EXPECT_EQ(player().today.automatic, 0);
  EXPECT_EQ(player().road.arrived.size(), 3u);
}

TEST_F(RoadWorldTest, nobodyPaysForCartsThatCannotLeave) {
  settlePlayer();
  now += 22 * HOUR + 45 * MINUTE;
  // Switching about costs no more than the one cart that can still leave: 400 - 250 = 150 in all,
  // though 2 is chosen twice.
  for (const int option : {2, 0, 1, 2}) act([&](Session& session) { setAutomatic(session, option); });
  EXPECT_EQ(player().purse.gold, 250);
  pass(30 * MINUTE);
  act([](Session& session) { setAutomatic(session, 2); });
  EXPECT_EQ(player().purse.gold, 250) << "it is too late";
  pass(15 * HOUR);
  // The one cart counts for the day before, so the new day has earned nothing, though its 97500
  // coins are in the purse.
  EXPECT_EQ(earnedOn(dateOf(wallClock()), player()), 0);
  EXPECT_EQ(player().purse.coin, prepared("challenger").purse.coin + 97'500);
}

TEST_F(RoadWorldTest, whoHasBoughtTheBestCartPaysForTheOthers) {
  settlePlayer();
  now += 11 * HOUR;
  act([](Session& session) {
    session.player.escort.cart = BEST_CART;
    setAutomatic(session, 2);
  });
  EXPECT_EQ(player().purse.gold, 100);
  pass(HOUR);
  // An hour later, switching off and on again must not charge for the first cart, whose price was
  // spared: 300 was paid at first and nothing is added.
  for (const int option : {0, 2}) act([&](Session& session) { setAutomatic(session, option); });
  EXPECT_EQ(player().purse.gold, 100) << "nor later for that one";
}

TEST_F(RoadWorldTest, midnightBringsTheAwardOfTheDay) {
  settlePlayer();
  now += 11 * HOUR;
  pass(MINUTE);
  act([](Session& owner) { sendOff(owner); });
  pass(14 * HOUR);
  EXPECT_EQ(earnedOn(dateOf(wallClock()), player()), 0);
  ASSERT_EQ(player().mails.size(), 1u);
  EXPECT_THAT(player().mails[0].attachment, ElementsAre(Pair(2, 200'000), Pair(6, 500)));
}

TEST_F(RoadWorldTest, lordsFillTheRoadAndRobEachOther) {
  settleLords(1000);
  now += 10 * HOUR;
  course.goOn();
  int won = 0;
  for (int minute = 5; minute < 14 * 60; minute += 5) {
    const int64_t before = now;
    pass(5 * MINUTE);
    // robbedAt keeps one time for each lord, so small steps are needed: a lord robbed twice within
    // five minutes counts once.
    for (const Player* lord : world->everybody()) won += lord->escort.robbedAt > before;
    // Counted from 10:00 these are 11:00 to 14:00 and 18:00 to 23:00; outside them the number on
    // the road is left unchecked.
    const bool isBusy = (minute >= 60 && minute <= 240) || (minute >= 8 * 60 && minute <= 13 * 60);
    if (isBusy && minute % 30 == 0) {
      EXPECT_THAT(onRoad(), AllOf(Ge(35), Le(75))) << minute;
    }
  }
  int robberies = 0;
  for (const Player* lord : world->everybody()) robberies += lord->today.robberies;
  EXPECT_GT(robberies, 250);
  EXPECT_THAT(100.0 * won / robberies, AllOf(Ge(50), Le(70)));
}

// Who is as strong as the lords of his level, and has neither a friend with him nor cheers.
TEST_F(RoadWorldTest, aPlayerIsAttackedAboutOnceADay) {
  constexpr int LEVEL = 25, NEAR = 7, DAYS = 30;
  std::vector<Player> near = lords(1000);
  std::erase_if(near, [](const Player& lord) { return std::abs(lord.level - LEVEL) > NEAR; });
  Player equal = near[near.size() / 2];
  equal.name = "关羽";
  equal.isLord = false;
  near.push_back(equal);
  // The equal stands last in the list and so gets PLAYER as his id: with 100 in it, the ids run
  // from 9902 to 10001.
  int64_t number = PLAYER - static_cast<int64_t>(near.size());
  for (Player& player : near) {
    player.id = ++number;
    world->settle(std::move(player));
  }
  int lost = 0;
  for (int day = 0; day < DAYS; ++day) {
    // Three carts a day, at 11:00, 18:00 and 20:00; the four hours after them make the day whole.
    for (const int hours : {11, 7, 2}) {
      pass(hours * HOUR);
      act([](Session& owner) { sendOff(owner); });
    }
    pass(4 * HOUR);
    lost += static_cast<int>(player().road.robberies.size());
    act([](Session& owner) { owner.player.road.robberies.clear(); });
  }
  // The number of the last replay is taken as the count of attacks; 15 to 45 in 30 days is about
  // one in a day.
  const int attacks = nlohmann::json::parse(world->shared.at("replays")->text()()).value("last", 0);
  EXPECT_THAT(attacks, AllOf(Ge(15), Le(45)));
  EXPECT_THAT(100 * lost / attacks, AllOf(Ge(35), Le(80)));
}

TEST_F(RoadWorldTest, aCartThatArrivesWhileThereIsNoServerCountsForItsDay) {
  settlePlayer();
  now += 11 * HOUR;
  pass(MINUTE);
  act([](Session& owner) { sendOff(owner); });
  pass(HOUR);
  const int64_t earned = earnedOn(dateOf(wallClock()), player());
  act([](Session& owner) { sendOff(owner); });
  // Three days pass in one call. The second cart has to be added to the day it left, so one mail
  // names both: twice the earnings of the first.
  pass(3 * DAY);
  ASSERT_EQ(player().mails.size(), 1u);
  EXPECT_THAT(player().mails[0].content, testing::HasSubstr("共得" + std::to_string(2 * earned) + "钱币"));
}
