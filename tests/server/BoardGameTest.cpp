#include <atomic>

#include "engine/platform/Time.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/games/XYYAnswerInfo.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"
#include "server/Dice.h"
#include "tests/server/Fighting.h"
#include "tests/server/Prepared.h"
#include "tools/march/SilentClient.h"

using namespace testing;

namespace {

constexpr int ROBBERS = 15, MERCHANT = 16, RIVAL = 7, RICE = 2, INN = 21, RIDDLES = 3, END = 44;  // points

class BoardGameTest : public Fighting {
 protected:
  BoardGameTest() {
    driveWallClock([this] { return now.load(); }, 0min);
  }
  ~BoardGameTest() override {
    server.reset();
    driveWallClock(nullptr);
  }

  // At his level, 35, since nobody has set another one.
  void stand(const BoardGame& where, const std::string& who = "veteran") {
    Player player = prepared(who);
    player.boardGame = where;
    std::exchange(hasPlayed_, true) ? playAgain(player) : playAs(player);
  }
  // He is about to arrive there.
  void walkTo(int point, BoardGame as = {}, const std::string& who = "veteran") {
    as.route = {as.point, point};
    stand(as, who);
    play(BoardAction::Arrived);
  }
  void play(int action, std::vector<int> params = {}) {
    params.insert(params.begin(), action);
    ask(Ask::BoardGame, params);
  }
  std::unique_ptr<msg::MyZillionaireResMsg> hear(int news) {
    auto told = tom.hear<msg::MyZillionaireResMsg>();
    while (told && told->type() != news) told = tom.hear<msg::MyZillionaireResMsg>();
    return told;
  }
  std::unique_ptr<msg::PropertiesResMsg> gain() { return tom.hear<msg::PropertiesResMsg>(); }
  int levelOfRobbers() { return std::stoi(tom.hear<msg::ZillionXmlResMsg>()->datas(0).datas(8)); }

  std::atomic<int64_t> now = 1'800'000'000'000;

 private:
  bool hasPlayed_ = false;
};

std::vector<int> routeIn(const std::string& text) { return json::parse(text); }

}  // namespace

// ---- The board

TEST_F(BoardGameTest, theFirstVisit) {
  stand({});
  play(BoardAction::Enter, {1});
  const auto board = tom.hear<msg::ZillionXmlResMsg>();
  EXPECT_LT(board->ByteSizeLong(), 32'000);
  EXPECT_EQ(board->points_size(), 44);
  EXPECT_EQ(board->maps_size(), 3);
  EXPECT_EQ(board->points(2).datas(1), "4:2,13:4") << "the first fork";
  EXPECT_EQ(board->points(43).datas(1), "1:8");
  EXPECT_EQ(board->datas(0).datas(5), "35");
  EXPECT_EQ(board->gifts(2).datas(10), "175000") << "half of what it costs elsewhere";
  EXPECT_EQ(tom.hear<msg::ZillionMapResMsg>()->events_size(), 43) << "nothing waits at the start";
  const auto state = tom.hear<msg::MyZillionaireResMsg>();
  EXPECT_EQ(state->type(), BoardNews::Entered);
  EXPECT_EQ(state->nowpoint(), 1);
  EXPECT_EQ(state->energy(), 20);
  EXPECT_EQ(state->telecontrol(), 1);
  EXPECT_EQ(state->runroute(), "[]");
}

TEST_F(BoardGameTest, aVisitKeepsItsLandscape) {
  stand({.level = 59});
  play(BoardAction::Enter, {1});
  EXPECT_EQ(hear(BoardNews::Entered)->nowmapid(), 2);
  walkTo(ROBBERS, {.level = 60, .map = 2});
  EXPECT_EQ(hear(BoardNews::Arrived)->nowmapid(), 2);
  play(BoardAction::Enter, {1});
  EXPECT_EQ(hear(BoardNews::Entered)->nowmapid(), 3);
}

// ---- On the way

TEST_F(BoardGameTest, aThrowEndsWhereItLeads) {
  stand({.point = 3, .energy = 1});
  play(BoardAction::Arrived);
  EXPECT_TRUE(refused());
  play(BoardAction::Roll);
  const auto moved = hear(BoardNews::Moved);
  EXPECT_EQ(moved->energy(), 0);
  const std::vector<int> route = routeIn(moved->runroute());
  EXPECT_EQ(route.front(), 3);
  play(BoardAction::Roll);
  EXPECT_TRUE(refused()) << "he walks";

  ASSERT_TRUE(tom.comeBack("tom")) << "the wire was cut";
  play(BoardAction::Enter, {1});
  EXPECT_EQ(routeIn(hear(BoardNews::Entered)->runroute()), route);
  play(BoardAction::Arrived);
  EXPECT_EQ(hear(BoardNews::Arrived)->nowpoint(), route.back());
  play(BoardAction::Arrived);
  EXPECT_TRUE(refused()) << "once";
}

TEST_F(BoardGameTest, theTeleportReachesSixSteps) {
  stand({.point = 1, .energy = 0, .teleports = 1});
  for (const int point : {1, 8, 17, 0, 45}) {
    play(BoardAction::Teleport, {point});
    EXPECT_TRUE(refused()) << point;
  }
  play(BoardAction::Teleport, {16});
  const auto moved = hear(BoardNews::Moved);
  EXPECT_EQ(moved->runroute(), "[1,2,3,13,14,15,16]");
  EXPECT_EQ(moved->telecontrol(), 0);
}

TEST_F(BoardGameTest, everyWayEndsWithTheGuardian) {
  stand({.point = 42});
  play(BoardAction::Enter, {1});
  const auto state = hear(BoardNews::Entered);
  ASSERT_EQ(state->allroute_size(), 1);
  EXPECT_EQ(state->allroute(0), "[42,43,44]");
}

TEST_F(BoardGameTest, energyComesEveryHour) {
  stand({.energy = 17, .since = now - 5 * HOUR / 2});
  play(BoardAction::Enter, {2});
  auto state = tom.hear<msg::MyZillionaireResMsg>();
  EXPECT_EQ(state->energy(), 19);
  EXPECT_EQ(state->reversetime(), now - HOUR / 2);
  now += 10 * HOUR;
  play(BoardAction::Enter, {2});
  EXPECT_EQ(hear(BoardNews::Told)->energy(), 20);
  play(BoardAction::BuyEnergy);
  EXPECT_EQ(gain()->yuanbao(), -10);
  EXPECT_EQ(hear(BoardNews::EnergyGained)->energy(), 30);
}

// Whoever changes the ways or the die may run into this.
TEST(BoardGameLapTest, takesAboutEightThrows) {
  constexpr int LAPS = 1000;
  readFilesFrom({PROJECT_ROOT "/assets"});
  dice().seed(1);
  SilentClient client;
  client.player = prepared("veteran");
  BoardGame& game = client.player.boardGame;
  game.point = END;
  int throws = 0;
  for (int lap = 0; lap < LAPS; ++lap) do {
      game.energy = 20;
      game.question = 0;
      game.waitUntil = 0;
      client.ask(Ask::BoardGame, {BoardAction::Roll});
      client.ask(Ask::BoardGame, {BoardAction::Arrived});
      ++throws;
    } while (game.point != END && throws < 10 * LAPS);
  EXPECT_THAT(1.0 * throws / LAPS, AllOf(Ge(7.7), Le(8.1)));
}

// ---- What waits there

TEST_F(BoardGameTest, aRiceFieldTakesTwentySeconds) {
  walkTo(RICE);
  EXPECT_EQ(hear(BoardNews::Arrived)->timewait(), now + 20'000);
  now += 19'999;
  for (const int action : {BoardAction::WaitIsOver, BoardAction::Roll}) {
    play(action);
    EXPECT_TRUE(refused()) << action;
  }
  now += 1;
  ASSERT_TRUE(tom.comeBack("tom"));
  play(BoardAction::WaitIsOver);
  EXPECT_EQ(hear(BoardNews::WaitIsOver)->timewait(), 0);
  const auto rice = gain();
  EXPECT_EQ(rice->anima(), 300);
  EXPECT_EQ(rice->type(), AwardShowType::Panel);
  play(BoardAction::WaitIsOver);
  EXPECT_TRUE(refused()) << "once";
  play(BoardAction::Roll);
  EXPECT_TRUE(hear(BoardNews::Moved));
}

TEST_F(BoardGameTest, riddlesEndWithTheFirstWrongAnswer) {
  for (const int right : {0, 3, 5}) {
    walkTo(RIDDLES);
    auto state = hear(BoardNews::Arrived);
    ASSERT_EQ(state->answer_size(), 5);
    play(BoardAction::Roll);
    EXPECT_TRUE(refused()) << "they ask him";
    for (int i = 0; i < std::min(right + 1, 5); ++i) {
      EXPECT_EQ(state->answer(i).status(), 0);
      const int answer = table<XYYAnswerInfo>().find(state->answer(i).id())->answer;
      play(BoardAction::Answer, {i < right ? answer : answer % 3 + 1});
      state = hear(BoardNews::Quiz);
    }
    EXPECT_EQ(state->answer_size(), 0) << "it is over";
    if (right) {
      EXPECT_EQ(gain()->coin(), right == 5 ? 10500 : 4200);
    }
    play(BoardAction::Answer, {1});
    EXPECT_TRUE(refused());
    play(BoardAction::Roll);
    EXPECT_TRUE(hear(BoardNews::Moved));
  }
}

TEST_F(BoardGameTest, aMerchantSellsAtHalfThePrice) {
  walkTo(MERCHANT);
  const auto arrived = hear(BoardNews::Arrived);
  std::set<std::string> kinds;
  for (const msg::ZillionObject& goods : arrived->store())
    kinds.insert(table<MysticalStoreItemInfo>().find(goods.id())->name);
  EXPECT_EQ(kinds.size(), 6);
  stand({.point = MERCHANT, .goods = {1, 2, 3, 4, 6, 7}});
  play(BoardAction::BuyGoods, {2, 4});
  EXPECT_TRUE(refused()) << "something else lies there";
  play(BoardAction::BuyGoods, {2, 3});
  EXPECT_EQ(gain()->coin(), -175'000);
  EXPECT_EQ(hear(BoardNews::Goods)->store(2).status(), 1);
  EXPECT_EQ(gain()->strengthenstone(), 50);
  for (const int place : {2, -1, 6}) {
    play(BoardAction::BuyGoods, {place, 3});
    EXPECT_TRUE(refused()) << place;
  }
}

TEST_F(BoardGameTest, anInnHelpsTheTired) {
  walkTo(INN, {.energy = 18});
  EXPECT_EQ(hear(BoardNews::Arrived)->energy(), 20);
  walkTo(INN, {.energy = 20});
  EXPECT_EQ(hear(BoardNews::Arrived)->energy(), 20);
}

// ---- Fights

TEST_F(BoardGameTest, theFirstFightAtAPointIsFree) {
  walkTo(ROBBERS, {.energy = 1, .level = 99});
  const int node = std::stoi(hear(BoardNews::Arrived)->nodeid());
  EXPECT_THAT(node, AllOf(Ge(1), Le(9)));
  begin(BattleType::BoardPoint, node + 1);
  EXPECT_TRUE(refused());
  for (const int energy : {1, 0}) {
    begin(BattleType::BoardPoint, node);
    const auto fight = battle();
    ASSERT_TRUE(fight);
    EXPECT_EQ(fight->list(0).eh(0).hp(), 75 * 99);
    const auto state = hear(BoardNews::Told);
    EXPECT_EQ(state->energy(), energy);
    EXPECT_EQ(state->fighttimes(), 2 - energy);
    EXPECT_EQ(state->nodeid(), std::to_string(node)) << "they are far too strong";
  }
  begin(BattleType::BoardPoint, node);
  EXPECT_TRUE(refused()) << "he is tired";
}

TEST_F(BoardGameTest, aWonFightCountsAtOnce) {
  walkTo(ROBBERS, {.level = 35}, "champion");
  begin(BattleType::BoardPoint, std::stoi(hear(BoardNews::Arrived)->nodeid()));
  ASSERT_TRUE(battle());
  const auto coins = gain();
  EXPECT_EQ(coins->type(), AwardShowType::BoardGame);
  EXPECT_EQ(coins->coin(), 150 * 35);
  EXPECT_FALSE(hear(BoardNews::Told)->has_nodeid());
  EXPECT_EQ(tom.comeBack("tom")->coin(), prepared("champion").purse.coin + 150 * 35);
}

TEST_F(BoardGameTest, whoeverBeatsTheGuardianMeetsStrongerOnes) {
  walkTo(END, {.level = 35}, "champion");
  const int node = std::stoi(hear(BoardNews::Arrived)->nodeid());
  EXPECT_EQ(node, 10);
  begin(BattleType::BoardPoint, node);
  EXPECT_EQ(battle()->list(0).eh(0).hp(), 120 * 35);
  const auto prize = gain();
  EXPECT_EQ(prize->coin(), 17'500);
  EXPECT_EQ(prize->herosoul(), 5);
  EXPECT_EQ(levelOfRobbers(), 40) << "he has lost hardly anybody";
  EXPECT_EQ(hear(BoardNews::Told)->telecontrol(), 2);
}

TEST_F(BoardGameTest, whoeverPassesHimByMeetsWeakerOnes) {
  for (const auto& [level, next] : {std::pair(35, 31), {22, 20}}) {
    stand({.point = END, .opponent = 10, .level = level});
    play(BoardAction::Roll);
    EXPECT_EQ(levelOfRobbers(), next);
  }
}

TEST_F(BoardGameTest, anotherPlayerCostsEnergy) {
  stand({});
  settings.lords = 40;
  walkTo(RIVAL, {.energy = 1, .level = 30}, "champion");
  const int64_t rival = std::stoll(hear(BoardNews::Arrived)->nodeid());
  msg::BattleReqMsg wish;
  wish.set_battletype(BattleType::BoardRival);
  wish.add_battleparams(1);
  wish.set_relateduid(rival + 1);
  tom.send(wish);
  EXPECT_TRUE(refused());
  wish.set_relateduid(rival);
  tom.send(wish);
  ASSERT_TRUE(battle());
  EXPECT_EQ(gain()->coin(), 300 * 30);
  const auto state = hear(BoardNews::Told);
  EXPECT_EQ(state->energy(), 0);
  EXPECT_FALSE(state->has_nodeid());
}
