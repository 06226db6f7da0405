/*
 * Plays the board game against a running server through the guest tom and checks the messages that
 * come back. A test writes a player with a chosen BoardGame, either standing at a point or about
 * to arrive there, sends actions and reads the news; the clock stands still, so waiting times are
 * exact. Reading a message consumes it, so the expectations follow the order in which the server
 * speaks. Where hundreds of throws, fights or visits are needed, a SilentClient changes its own
 * player directly instead.
 */
#include <atomic>
#include <ranges>

#include "engine/platform/Time.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/games/XYYAnswerInfo.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"
#include "server/Dice.h"
#include "server/Lords.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/games/Board.h"
#include "tests/server/Fighting.h"
#include "tests/server/Prepared.h"
#include "tests/server/StandingClock.h"
#include "tests/subjects/SmallServer.h"
#include "tools/march/SilentClient.h"

using namespace testing;

namespace {

constexpr int ROBBERS = 15, MERCHANT = 16, RIVAL = 7, RICE = 2, INN = 21, RIDDLES = 3, END = 44;  // points

// StandingClock is the first base, so the clock already stands when Fighting is constructed and
// still does when it is destroyed. Tests move the time by adding milliseconds to now.
class BoardGameTest : protected StandingClock, public Fighting {
 protected:
  BoardGameTest() : StandingClock(1'800'000'000'000) {}

  // At his level, 35, since nobody has set another one.
  void stand(const BoardGame& where, const std::string& who = "veteran") {
    Player player = prepared(who);
    player.boardGame = where;
    // The exchange yields the old value, so the first call in a test starts the play and later
    // ones replace the player in it. That lets a test call stand or walkTo repeatedly, even in a
    // loop.
    std::exchange(hasPlayed_, true) ? playAgain(player) : playAs(player);
  }
  // He is about to arrive there.
  void walkTo(int point, BoardGame as = {}, const std::string& who = "veteran") {
    // Arriving takes the last point of the route, so two ends are enough and need not be
    // neighbours. A route given in as is overwritten.
    as.route = {as.point, point};
    stand(as, who);
    play(BoardAction::Arrived);
  }
  void play(int action, std::vector<int> params = {}) {
    params.insert(params.begin(), action);
    ask(Ask::BoardGame, params);
  }
  // Board news of other types is dropped on the way and can't be heard afterwards. Null means that
  // no more came.
  std::unique_ptr<msg::MyZillionaireResMsg> hear(int news) {
    auto told = tom.hear<msg::MyZillionaireResMsg>();
    while (told && told->type() != news) told = tom.hear<msg::MyZillionaireResMsg>();
    return told;
  }
  std::unique_ptr<msg::PropertiesResMsg> gain() { return tom.hear<msg::PropertiesResMsg>(); }
  // The level of the robbers travels with the description of the whole board, so this works only
  // where the server has sent that description anew.
  int levelOfRobbers() { return std::stoi(tom.hear<msg::ZillionXmlResMsg>()->datas(0).datas(8)); }

 private:
  bool hasPlayed_ = false;
};

// Without a rival the field stays unset, as for robbers and the guardian, who are named by their
// number at the point alone.
msg::BattleReqMsg fightWith(int type, int point, int64_t rival = 0) {
  msg::BattleReqMsg wish;
  wish.set_battletype(type);
  wish.add_battleparams(point);
  if (rival) wish.set_relateduid(rival);
  return wish;
}

// On a server of his own, where he can try a fight before he fights it.
class Challenger : public SilentClient {
 public:
  using SilentClient::session;

  explicit Challenger(const std::string& who) { player = prepared(who); }

  // Of the robbers, when he has beaten the guardian and about so many of his soldiers are left. 0: he never
  // does.
  int levelAfterWin(int level, double share) {
    constexpr int FIGHTS = 1000, GUARDIAN = 10;
    const msg::BattleReqMsg wish = fightWith(BattleType::BoardPoint, GUARDIAN);
    player.boardGame = {.point = END, .opponent = GUARDIAN, .level = level};
    const Army own = armyOf(player), guardians = contestOf(wish.battletype())->opponents(session(), wish);
    // The outcome depends on the fight number, so the search advances the player's own number and
    // leaves it at the fight that suits. The fight sent afterwards then runs with the same armies
    // and number and ends as the trial did.
    for (; player.fightNumber < FIGHTS; ++player.fightNumber) {
      const Outcome outcome = fight(wish.battletype(), own, guardians, player.fightNumber);
      // The margin keeps the share within one fifth: for 0.75 it accepts 0.71 to 0.79, which is
      // between three and four fifths and so counts as four.
      if (outcome.winner != 1 || std::abs(shareLeft(own, outcome) - share) > 0.04) continue;
      send(wish);
      return player.boardGame.level;
    }
    return 0;
  }

 private:
  // The sums are doubles, since a division of whole numbers would give 0 for any loss at all.
  static double shareLeft(const Army& army, const Outcome& outcome) {
    double all = 0, left = 0;
    for (const Fighter& fighter : army.fighters) all += fighter.soldiers;
    for (const msg::Hero& hero : outcome.course.mhre()) left += hero.hp();
    return left / all;
  }
};

std::vector<int> routeIn(const std::string& text) { return json::parse(text); }

// Of the player, in soldiers that it costs.
int firstBlow(const msg::OnceBattleRes& course) {
  for (const msg::BattleResult& deed : course.bre())
    for (const msg::AttackResult& blow : deed.atk())
      for (const msg::SkillResult& result : blow.sre())
        if (deed.sd() == 1 && result.sd() == 2 && !result.hp().empty()) return std::stoi(result.hp());
  return 0;
}

}  // namespace

// ---- The board

TEST_F(BoardGameTest, theFirstVisit) {
  stand({});
  play(BoardAction::Enter, {1});
  const auto board = tom.hear<msg::ZillionXmlResMsg>();
  EXPECT_LT(board->ByteSizeLong(), 32'000);
  EXPECT_EQ(board->points_size(), 44);
  EXPECT_EQ(board->maps_size(), 3);
  // The list counts from 0 and the points from 1, so this is point 3. Its ways lead to 4 and 13,
  // and the teleport test below takes the second.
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
  // Level 60 would get landscape 3, but the visit began with 2 and keeps it, even over a lost
  // connection. The second parameter of Enter continues the visit; without it a new one begins and
  // the landscape is chosen again by level.
  walkTo(ROBBERS, {.level = 60, .map = 2});
  EXPECT_EQ(hear(BoardNews::Arrived)->nowmapid(), 2);
  ASSERT_TRUE(tom.comeBack("tom")) << "the wire was cut";
  play(BoardAction::Enter, {1, 1});
  EXPECT_EQ(hear(BoardNews::Entered)->nowmapid(), 2);
  play(BoardAction::Enter, {1});
  EXPECT_EQ(hear(BoardNews::Entered)->nowmapid(), 3) << "another visit";
}

// ---- On the way

TEST_F(BoardGameTest, aThrowEndsWhereItLeads) {
  stand({.point = 3, .energy = 1});
  // Without a route there is nowhere to arrive, so a client can't claim an arrival before it has
  // thrown.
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
  // The route is part of the stored player: neither the lost connection nor entering again cancels
  // the throw that he has paid for.
  EXPECT_EQ(routeIn(hear(BoardNews::Entered)->runroute()), route);
  play(BoardAction::Arrived);
  EXPECT_EQ(hear(BoardNews::Arrived)->nowpoint(), route.back());
  play(BoardAction::Arrived);
  EXPECT_TRUE(refused()) << "once";
}

TEST_F(BoardGameTest, theTeleportReachesSixSteps) {
  stand({.point = 1, .energy = 0, .teleports = 1});
  // He stands on 1 himself, 8 and 17 are out of reach, and 0 and 45 are not on the board. A
  // refusal must not use up the teleport, or the one to 16 below would fail.
  for (const int point : {1, 8, 17, 0, 45}) {
    play(BoardAction::Teleport, {point});
    EXPECT_TRUE(refused()) << point;
  }
  play(BoardAction::Teleport, {16});
  const auto moved = hear(BoardNews::Moved);
  // The route includes the start, so seven points are six steps. No energy is needed for it.
  EXPECT_EQ(moved->runroute(), "[1,2,3,13,14,15,16]");
  EXPECT_EQ(moved->telecontrol(), 0);
}

TEST_F(BoardGameTest, everyWayEndsWithTheGuardian) {
  stand({.point = 42});
  play(BoardAction::Enter, {1});
  const auto state = hear(BoardNews::Entered);
  ASSERT_EQ(state->allroute_size(), 1);
  // The guardian's point leads on to 1, yet a route stops at him, whatever the die could show
  // beyond that.
  EXPECT_EQ(state->allroute(0), "[42,43,44]");
}

TEST_F(BoardGameTest, energyComesEveryHour) {
  // Two and a half hours bring two whole points, 17 to 19, and the half hour that is left counts
  // towards the next one. So the start of counting moves to half an hour ago and not to now.
  stand({.energy = 17, .since = now - 5 * HOUR / 2});
  play(BoardAction::Enter, {2});
  auto state = tom.hear<msg::MyZillionaireResMsg>();
  EXPECT_EQ(state->energy(), 19);
  EXPECT_EQ(state->reversetime(), now - HOUR / 2);
  now += 10 * HOUR;
  play(BoardAction::Enter, {2});
  // Ten more hours would make 29, but time fills the energy only up to 20. Bought energy may
  // exceed that limit, as the 30 below shows.
  EXPECT_EQ(hear(BoardNews::Told)->energy(), 20);
  play(BoardAction::BuyEnergy);
  EXPECT_EQ(gain()->yuanbao(), -10);
  EXPECT_EQ(hear(BoardNews::EnergyGained)->energy(), 30);
}

// Whoever changes the ways or the die may run into this.
TEST(BoardGameLapTest, takesAboutEightThrows) {
  constexpr int LAPS = 1000;
  readFilesFrom({PROJECT_ROOT "/assets"});
  // A fixed seed makes the throws, and so the average, the same in every run.
  dice().seed(1);
  SilentClient client;
  client.player = prepared("veteran");
  BoardGame& game = client.player.boardGame;
  game.point = END;
  int throws = 0;
  // The body runs before the condition is checked, so a lap that starts at END still leaves it.
  // Energy, riddles and waiting are reset before each throw, since any of them could refuse it.
  // The bound on throws ends the test if no way leads back to END.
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
  // One millisecond too early both actions are refused; at exactly 20,000 the wait is over.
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
    // He answers once more than he is right, to be wrong at the end: one answer for 0, four for 3.
    // With 5 there is no question left for a wrong one.
    for (int i = 0; i < std::min(right + 1, 5); ++i) {
      EXPECT_EQ(state->answer(i).status(), 0);
      const int answer = table<XYYAnswerInfo>().find(state->answer(i).id())->answer;
      // Turns 1, 2, 3 into 2, 3, 1, which is a possible answer but never the right one.
      play(BoardAction::Answer, {i < right ? answer : answer % 3 + 1});
      state = hear(BoardNews::Quiz);
    }
    EXPECT_EQ(state->answer_size(), 0) << "it is over";
    // Without a right answer no gain is expected, so none is heard here. Three right ones bring
    // 1,400 each, all five 2,100 each.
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
  // Known goods replace the ones laid out on arrival. The client names the place, counted from 0,
  // and what it believes lies there; place 2 holds 3, so 4 is refused.
  stand({.point = MERCHANT, .goods = {1, 2, 3, 4, 6, 7}});
  play(BoardAction::BuyGoods, {2, 4});
  EXPECT_TRUE(refused()) << "something else lies there";
  play(BoardAction::BuyGoods, {2, 3});
  // The price, the news of the sold place and the goods come as three messages in this order.
  EXPECT_EQ(gain()->coin(), -175'000);
  EXPECT_EQ(hear(BoardNews::Goods)->store(2).status(), 1);
  EXPECT_EQ(gain()->strengthenstone(), 200);
  // Place 2 is sold by now, and -1 and 6 lie on either side of the valid 0 to 5.
  for (const int place : {2, -1, 6}) {
    play(BoardAction::BuyGoods, {place, 3});
    EXPECT_TRUE(refused()) << place;
  }
}

TEST_F(BoardGameTest, anInnHelpsTheTired) {
  walkTo(INN, {.energy = 18});
  EXPECT_EQ(hear(BoardNews::Arrived)->energy(), 20);
  // The inn gives the tired one the two points he lacks, but nothing beyond 20.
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
  // The first fight leaves the energy at 1, the second takes it to 0, and the third is refused. So
  // the number of fights, 1 and then 2, is always 2 less the energy.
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
  // The reward comes with the battle, before the client has reported its end, and is in the stored
  // purse when he comes back.
  const auto coins = gain();
  EXPECT_EQ(coins->type(), AwardShowType::BoardGame);
  EXPECT_EQ(coins->coin(), 150 * 35);
  EXPECT_FALSE(hear(BoardNews::Told)->has_nodeid());
  EXPECT_EQ(tom.comeBack("tom")->coin(), prepared("champion").purse.coin + 150 * 35);
}

TEST_F(BoardGameTest, whatAFightHasBroughtOutlivesTheServer) {
  stand({.point = ROBBERS, .opponent = 3, .level = 35}, "champion");
  // The fixture's own server must go first, since the next ones work on the same folder.
  server.reset();
  const msg::BattleReqMsg robbers = fightWith(BattleType::BoardPoint, 3);
  const auto come = [](Guest& player) { return player.arriveAgain("tom")->coin(); };
  {
    const SmallServer mortal(folder);
    Guest player(Settings{.loginPort = mortal.loginPort()});
    EXPECT_EQ(come(player), prepared("champion").purse.coin);
    player.send(robbers);
    // The crash has to wait until the gain is heard: what a player has been told must be found
    // again by the next server, together with the fact that these robbers are beaten.
    EXPECT_TRUE(player.hear<msg::PropertiesResMsg>());
    mortal.crash();
  }
  const SmallServer next(folder);
  Guest player(Settings{.loginPort = next.loginPort()});
  EXPECT_EQ(come(player), prepared("champion").purse.coin + 150 * 35);
  player.send(robbers);
  EXPECT_TRUE(player.hear<msg::ErrorResMsg>()) << "once";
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
  // Nearly all soldiers left means five fifths, so 35 rises to 40.
  EXPECT_EQ(levelOfRobbers(), 40) << "he has lost hardly anybody";
  EXPECT_EQ(hear(BoardNews::Told)->telecontrol(), 2);
}

// One level more for each fifth of his soldiers that is left, a begun one included.
TEST(BoardGuardianTest, aDearVictoryRaisesTheRobbersLess) {
  readFilesFrom({PROJECT_ROOT "/assets"});
  EXPECT_EQ(Challenger("veteran").levelAfterWin(35, 0.75), 39);
  // Five levels more would make 102, but 99 is the limit.
  EXPECT_EQ(Challenger("champion").levelAfterWin(97, 1), 99) << "nobody is stronger";
}

TEST_F(BoardGameTest, whoeverPassesHimByMeetsWeakerOnes) {
  for (const auto& [level, next] : {std::pair(35, 31), {22, 20}}) {
    stand({.point = END, .opponent = 10, .level = level});
    // Throwing on from the guardian's point without having beaten him is what passing by means.
    play(BoardAction::Roll);
    EXPECT_EQ(levelOfRobbers(), next);
  }
}

TEST_F(BoardGameTest, anotherPlayerCostsEnergy) {
  stand({});
  settings.lords = 40;
  walkTo(RIVAL, {.energy = 1, .level = 30}, "champion");
  // At this point the id of the other player stands where robbers have their number, so it needs
  // 64 bits. A fight against anyone but him is refused.
  const int64_t rival = std::stoll(hear(BoardNews::Arrived)->nodeid());
  tom.send(fightWith(BattleType::BoardRival, 1, rival + 1));
  EXPECT_TRUE(refused());
  tom.send(fightWith(BattleType::BoardRival, 1, rival));
  ASSERT_TRUE(battle());
  // The coins follow the level of the board game, 30, and not the player's own.
  EXPECT_EQ(gain()->coin(), 300 * 30);
  const auto state = hear(BoardNews::Told);
  EXPECT_EQ(state->energy(), 0);
  EXPECT_FALSE(state->has_nodeid());

  ask(Ask::EndBattle, {BattleType::BoardRival, 0});
  EXPECT_TRUE(isOver());
  EXPECT_EQ(readPlayer(content(folder / "players/10001.json")).fight, DecidedFight()) << "it is reported";
}

TEST_F(BoardGameTest, whatHeTakesFromAnotherPlayerIsATenthMore) {
  stand({});
  settings.lords = 40;
  walkTo(RIVAL);
  const std::string rival = hear(BoardNews::Arrived)->nodeid();
  const Player other = readPlayer(content(folder / ("players/" + rival + ".json")));
  tom.send(fightWith(BattleType::BoardRival, 1, other.id));
  // The :: is needed because the fixture has a fight of its own that hides the free function. This
  // is the same fight without the board's bonus, and the margin of 2 below allows for rounding.
  const Outcome equal = ::fight(BattleType::BoardRival, armyOf(prepared("veteran")), armyOf(other), 0);
  EXPECT_NEAR(firstBlow(battle()->list(0)), 1.1 * firstBlow(equal.course), 2);
}

TEST(BoardRivalTest, isOneOfTheTenNearestInPower) {
  constexpr int LORDS = 400, VISITS = 300;
  readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
  Challenger client("veteran");
  World& world = client.session().world;
  int64_t number = 1001;
  for (Player& lord : lords(LORDS)) {
    lord.id = number++;
    world.settle(std::move(lord));
  }
  const auto distance = [&](int64_t id) {
    return std::abs(powerOf(armyOf(*world.known(id))) - powerOf(armyOf(client.player)));
  };
  std::set<int64_t> met;
  // If the ten are equally likely, the chance that 300 visits miss one of them is about 10 *
  // 0.9^300, far below one in a billion.
  for (int visit = 0; visit < VISITS; ++visit) met.insert(opponentAt(client.session(), RIVAL));
  EXPECT_EQ(met.size(), 10);
  // Nobody outside the ten may be nearer than the farthest of them; a lord at the same distance
  // may be left out.
  const int farthest = std::ranges::max(met | std::views::transform(distance));
  for (const Player* lord : world.everybody())
    EXPECT_TRUE(!lord->isLord || met.contains(lord->id) || distance(lord->id) >= farthest) << lord->name;
}
