/*
 * A tournament is followed from signing up to the letter with the rewards, in two ways.
 * TournamentTest has visitors listen to what a server tells them; TournamentWorld leaves the
 * network out, calls answer and the course directly and can restart the world from its folder.
 * Both begin at noon and move the clock in jumps, so the rounds that a jump passes must be caught
 * up in order. A tournament begins at 15:00 and has 25 rounds, one every 50 seconds, for groups of
 * 26 in which everybody meets everybody else once.
 */
#include "server/arena/Tournament.h"

#include <set>

#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/Chat.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Lords.h"
#include "server/battle/Armies.h"
#include "tests/server/Neighbours.h"
#include "tests/server/Prepared.h"

using testing::ElementsAre;

namespace {

constexpr auto STRONG = "champion", TWIN = "twinbrother";  // as server/prepared/ has him
constexpr int64_t MIDNIGHT = 1'799'971'200'000;
// Round 1 is fought 50 seconds after the start and round 25 after 25 * 50 = 1250 seconds, which is
// 20 minutes and 50 seconds.
constexpr int64_t AT_THREE = MIDNIGHT + 15 * HOUR, LAST_ROUND = AT_THREE + 20 * MINUTE + 50'000;

msg::IntReqMsg asked(int what, const std::vector<int>& params) {
  msg::IntReqMsg ask;
  ask.set_msgtype(what);
  ask.mutable_params()->Add(params.begin(), params.end());
  return ask;
}

// Players who watch it, from noon on.
class TournamentTest : public Neighbours {
 protected:
  TournamentTest() {
    // The two prepared players differ just in their name, so they are equally strong. Both files
    // and the settings have to be complete before open().
    settings.players = folder / "prepared";
    settings.lords = 60;
    std::filesystem::create_directories(settings.players);
    const std::string strong = readWhole(PROJECT_ROOT "/server/prepared/champion.json").value();
    json twin = json::parse(strong);
    twin["name"] = "孪生";
    EXPECT_TRUE(writeWhole(settings.players / "champion.json", strong));
    EXPECT_TRUE(writeWhole(settings.players / "twinbrother.json", twin.dump()));
    open();
  }

  struct Visitor : Guest {
    Visitor(const Settings& server, const std::string& name) : Guest(server) {
      const auto login = arriveAgain(name, name);
      EXPECT_TRUE(login);
      id = login ? login->userid() : 0;
    }
    void ask(int what, const std::vector<int>& params = {}) { send(asked(what, params)); }
    int64_t id = 0;
  };
  Visitor come(const std::string& name) const { return {server->settings(), name}; }
};

}  // namespace

TEST_F(TournamentTest, everyRoundIsToldInTheSameOrder) {
  Visitor player = come(STRONG), guest = come(TWIN);
  for (Visitor* each : {&player, &guest}) {
    each->ask(Ask::EnterTournament);
    // isjoin is 1 for somebody who may sign up and 2 once he has.
    EXPECT_EQ(each->hear<msg::MyTournamentResMsg>()->isjoin(), 1);
  }
  player.ask(Ask::JoinTournament);
  EXPECT_EQ(player.hear<msg::MyTournamentResMsg>()->isjoin(), 2);
  // With the parameter 1 a cheer is paid in coins, 15000 for 0.01; with 0, as further down, it is
  // paid in gold.
  player.ask(Ask::CheerTournament, {1});
  EXPECT_EQ(player.hear<msg::PropertiesResMsg>()->coin(), -15'000);
  EXPECT_EQ(player.hear<msg::MyTournamentResMsg>()->hearten(), 0.01);

  now = AT_THREE;
  // Both hear an order with empty lists first. Then whoever signed up hears one with the group he
  // was drawn into.
  for (Visitor* each : {&player, &guest})
    EXPECT_EQ(each->hear<msg::TournamentOrderResMsg>()->lista_size(), 0) << "nobody can sign up any more";
  const auto first = player.hear<msg::TournamentOrderResMsg>();
  EXPECT_EQ(first->round(), 1);
  EXPECT_EQ(first->nexttime(), 50'000);
  EXPECT_EQ(first->lista_size() + first->listb_size(), 26);

  // The clock jumps over all 25 rounds at once. Each must still be told as order, bout, ranking
  // and own standing, with the numbers it had at its time, such as 50000 to the next round.
  now = LAST_ROUND;
  int wins = 0;
  for (int round = 1; round <= 25; ++round) {
    const auto pairing = player.hear<msg::TournamentOrderResMsg>();
    ASSERT_TRUE(pairing);
    EXPECT_EQ(pairing->round(), round);
    EXPECT_EQ(pairing->nexttime(), 50'000);
    const msg::OnceBattleRes bout = player.hear<msg::BattleResMsg>()->list(0);
    EXPECT_EQ(bout.bt(), BattleType::Tournament);
    const bool isFirst = bout.mn().starts_with(prepared(STRONG).name);
    // If mn names the player he is the first side and wins when ehre is empty; otherwise he is the
    // other side and wins when mhre is.
    wins += (isFirst ? bout.ehre() : bout.mhre()).empty();
    EXPECT_EQ(player.hear<msg::TournamentRankResMsg>()->round(), round);
    const auto own = player.hear<msg::MyTournamentResMsg>();
    EXPECT_EQ(own->myrank().win(), wins);
    EXPECT_EQ(own->myrank().lose(), round - wins);
    // After the first win this stays above 0 even when a defeat follows, so it is the longest
    // streak and not the running one.
    EXPECT_EQ(own->myrank().winstreak() > 0, wins > 0);
  }
  const auto result = player.hear<msg::TournamentAwardResMsg>();
  ASSERT_TRUE(result);
  EXPECT_EQ(result->award2(), std::to_string(wins * 1000) + "钱币");
  now += 50'000;
  const std::string letter = player.hear<msg::MailInfoResMsg>()->content();
  EXPECT_THAT(letter, testing::HasSubstr("名列第" + std::to_string(result->rank())));
  const auto news = [&] {  // lords have news of their own
    auto line = heard(guest, ChatChannel::System);
    while (line && line->code() != 35) line = heard(guest, ChatChannel::System);
    return line;
  };
  EXPECT_TRUE(news());
}

TEST_F(TournamentTest, whoeverComesLaterSeesHowItStands) {
  {
    Visitor player = come(STRONG);
    player.ask(Ask::JoinTournament);
    // The answer is awaited before the visitor goes, so that his signing up has surely been dealt
    // with. He is then away when the tournament starts.
    EXPECT_TRUE(player.hear<msg::MyTournamentResMsg>());
  }
  Visitor guest = come(TWIN);
  guest.ask(Ask::EnterTournament);
  EXPECT_EQ(guest.hear<msg::MyTournamentResMsg>()->isjoin(), 1);
  // 430 seconds have passed: round 8 was fought at 400 and the next is due at 450, in 20 seconds.
  now = AT_THREE + 7 * MINUTE + 10'000;
  EXPECT_EQ(guest.hear<msg::TournamentOrderResMsg>()->lista_size(), 0) << "he is not one of them";
  Visitor player = come(STRONG);
  player.ask(Ask::EnterTournament);
  EXPECT_EQ(player.hear<msg::MyTournamentResMsg>()->round(), 8);
  const auto pairing = player.hear<msg::TournamentOrderResMsg>();
  EXPECT_EQ(pairing->round(), 8);
  EXPECT_EQ(pairing->nexttime(), 20'000);
  EXPECT_EQ(player.hear<msg::TournamentRankResMsg>()->list_size(), 26);
  guest.ask(Ask::JoinTournament);
  EXPECT_TRUE(guest.hear<msg::ErrorResMsg>());

  player.ask(Ask::LeaveTournament);
  player.ask(Ask::JoinTournament);
  EXPECT_TRUE(player.hear<msg::ErrorResMsg>()) << "too late, and by now he has left";
  now = LAST_ROUND;
  const auto hours = guest.hear<msg::TheTimeResMsg>();
  EXPECT_EQ(hours->time(EventTime::TournamentSignUp), AT_THREE + 30 * MINUTE);
  EXPECT_EQ(hours->time(EventTime::TournamentSignUpEnd), AT_THREE + 6 * HOUR);
  EXPECT_EQ(guest.hear<msg::SystemActiveResMsg>()->state(), 0);
  player.ask(Ask::EnterTournament);
  const std::vector<std::string> all = player.hearUntil<msg::TournamentAwardResMsg>();
  EXPECT_FALSE(std::ranges::count(all, "msg.BattleResMsg")) << "he was not there";
  now = AT_THREE + 30 * MINUTE;
  EXPECT_EQ(guest.hear<msg::SystemActiveResMsg>()->state(), 1);
  EXPECT_EQ(player.hear<msg::MyTournamentResMsg>()->isjoin(), 1) << "now he can sign up again";
}

TEST_F(TournamentTest, twoPlayersMeetOnceAndSeeTheSameBout) {
  Visitor one = come(STRONG), other = come(TWIN);
  for (Visitor* each : {&one, &other}) {
    each->ask(Ask::EnterTournament);
    each->ask(Ask::JoinTournament);
    each->hear<msg::MyTournamentResMsg>();
    EXPECT_EQ(each->hear<msg::MyTournamentResMsg>()->isjoin(), 2);
  }
  now = LAST_ROUND;
  std::vector<int> together;
  for (int round = 1; round <= 25; ++round) {
    const auto bout = one.hear<msg::BattleResMsg>(), his = other.hear<msg::BattleResMsg>();
    ASSERT_TRUE(bout && his);
    // Each hears his own bout every round. The two are the same, byte for byte, just when they
    // fight each other, which happens in one of the 25 rounds.
    if (encode(*bout) == encode(*his)) together.push_back(round);
  }
  EXPECT_EQ(together.size(), 1);
}

// ---- A world of its own, where time passes as fast as it can

namespace {

class TournamentWorld : public testing::Test {
 protected:
  TournamentWorld() {
    readFilesFrom({PROJECT_ROOT "/assets", PROJECT_ROOT "/build/art"});
    driveWallClock([this] { return now; }, 0min);
    dice().seed(42);
    open();
  }
  ~TournamentWorld() override { driveWallClock(nullptr); }

  // The order matters. The course goes first because it works on the world, and the old world has
  // to be gone before the new one is made: with a plain assignment the new one would be made from
  // the folder before the old had written to it. goOn then catches up with the time that passed
  // while there was no world.
  void open() {
    course.reset();
    world.reset();  // which writes what is left
    world = std::make_unique<World>(settings, [](WriteAheadLog::Task) {});
    course = std::make_unique<Course>(*world);
    course->goOn();
  }
  // Those who stand near somebody of one of these levels.
  void settleLordsAround(const std::vector<int>& levels) {
    constexpr int NEAR = 5;
    int64_t number = 1001;
    for (Player& lord : lords(1000)) {
      const auto isNear = [&](int level) { return std::abs(level - lord.level) <= NEAR; };
      if (std::ranges::none_of(levels, isNear)) continue;
      lord.id = number++;
      world->settle(std::move(lord));
    }
  }
  // As strong as a lord of that level.
  void signUp(int64_t id, int level, int cheers = 0) {
    constexpr int TOURNAMENT = 42;
    std::vector<const Player*> equals;
    for (const Player* lord : world->everybody())
      if (lord->isLord && lord->level == level) equals.push_back(lord);
    // At least one lord of exactly this level must have been settled before, since the id is
    // divided by their number. Different ids pick different lords until the list is used up: with
    // 10 of them, 3 and 13 take the same.
    Player player = *equals[static_cast<size_t>(id) % equals.size()];
    player.id = id;
    player.name = std::to_string(id);
    player.isLord = false;
    player.functions.push_back(TOURNAMENT);
    player.purse.coin = 15'000 * cheers;
    world->settle(std::move(player));
    ask(id, Ask::JoinTournament);
    while (cheers-- > 0) ask(id, Ask::CheerTournament, {1});
  }
  void ask(int64_t player, int what, const std::vector<int>& params = {}) {
    world->act("test", [&] { answer(world->session(player), asked(what, params)); });
  }
  void passUntil(int64_t time) {
    now = time;
    course->goOn();
  }

  int64_t now = MIDNIGHT + 12 * HOUR;
  const Folder folder;
  const Settings settings{.folder = folder};
  std::unique_ptr<World> world;
  std::unique_ptr<Course> course;
};

}  // namespace

TEST_F(TournamentWorld, everybodyMeetsEverybodyElseOnce) {
  // With 26 there are 13 pairs in each of 25 rounds, 325 in all; with 5 there are 10 pairs, so at
  // least 15 of the rounds are empty.
  for (const size_t size : {26, 5}) {
    std::set<std::pair<size_t, size_t>> all;
    for (int round = 1; round <= 25; ++round) {
      std::set<size_t> busy;
      for (const auto& [one, other] : pairsOf(Contestants(size), round)) {
        EXPECT_TRUE(all.insert(std::minmax(one, other)).second);
        EXPECT_TRUE(busy.insert(one).second && busy.insert(other).second);
      }
    }
    EXPECT_EQ(all.size(), size * (size - 1) / 2);
  }
}

TEST_F(TournamentWorld, playersOfSimilarStrengthShareAGroupWithLords) {
  settleLordsAround({30, 50});
  signUp(1, 50);
  for (int64_t id = 2; id <= 30; ++id) signUp(id, 30);
  const std::vector<Contestants> groups = drawGroups(*world, tournament(*world));
  const auto powerIn = [&](const Contestant& one) { return powerOf(armyOf(*world->known(one.player))); };
  std::set<int64_t> players;
  for (const Contestants& group : groups) {
    EXPECT_EQ(group.size(), 26);
    for (const Contestant& one : group)
      if (one.player <= 30) players.insert(one.player);
  }
  EXPECT_EQ(players.size(), 30);
  EXPECT_LE(groups.size(), 4);
  const int power = powerIn({.player = 1});
  // Exactly 8 of the 26 in the first group have more power than player 1, who equals a lord of
  // level 50.
  EXPECT_EQ(std::ranges::count_if(groups[0], [&](auto& one) { return powerIn(one) > power; }), 8);
}

TEST_F(TournamentWorld, friendsMeetHoweverStrongTheyAre) {
  settleLordsAround({30, 50, 70});
  signUp(1, 30);
  signUp(2, 70);
  signUp(3, 50);
  for (const auto& [one, other] : {std::pair{1, 2}, {2, 1}}) world->player(one).friends.friends = {other};
  const std::vector<Contestants> groups = drawGroups(*world, tournament(*world));
  ASSERT_EQ(groups.size(), 2);
  const auto powerIn = [&](const Contestant& one) { return world->power(*world->known(one.player)); };
  for (const Contestants& group : groups) {
    std::set<int64_t> all;
    for (const Contestant& one : group) all.insert(one.player);
    EXPECT_EQ(all.size(), 26);
    EXPECT_EQ(all.contains(1), all.contains(2));
    EXPECT_NE(all.contains(1), all.contains(3));
    if (!all.contains(1)) continue;
    // Half of the 26 are stronger than the mean of the two friends, so lords near level 30 and
    // near level 70 are both there.
    const int between = (powerIn({.player = 1}) + powerIn({.player = 2})) / 2;
    EXPECT_EQ(std::ranges::count_if(group, [&](auto& one) { return powerIn(one) > between; }), 13)
        << "each has his equals there";
  }
}

TEST_F(TournamentWorld, nobodyHasToBeThereForHisReward) {
  settleLordsAround({30});
  signUp(1, 30);
  passUntil(AT_THREE + 6 * MINUTE);
  EXPECT_EQ(tournament(*world).round, 7);
  // At 360 seconds 7 rounds are fought. Opening twice in a row must neither repeat nor lose one,
  // so 8 follows at 420, and after the end it must not send a second letter.
  open();
  open();
  passUntil(AT_THREE + 7 * MINUTE);
  EXPECT_EQ(tournament(*world).round, 8);
  now = AT_THREE + HOUR;
  open();
  open();
  ASSERT_EQ(world->known(1)->mails.size(), 1);
}

TEST_F(TournamentWorld, aDayWithoutAServerChangesNothing) {
  settleLordsAround({30});
  signUp(1, 30);
  // Three tournaments would have begun in this time, but the player signed up for one and gets one
  // letter.
  now += 72 * HOUR;
  open();
  EXPECT_EQ(world->known(1)->mails.size(), 1);
  EXPECT_TRUE(tournament(*world).takesSignUps());
}

TEST_F(TournamentWorld, placesAndRewardsFollowFromTheBouts) {
  settleLordsAround({30});
  signUp(1, 30);
  passUntil(LAST_ROUND);
  const Contestants& group = tournament(*world).groups.at(0);
  int wins = 0, losses = 0;
  std::set<int> places;
  for (const Contestant& one : group) {
    EXPECT_EQ(one.wins + one.losses, 25);
    wins += one.wins;
    losses += one.losses;
    places.insert(one.place);
    // More wins always mean a better place; equal wins are settled otherwise, as all 26 places
    // differ.
    for (const Contestant& other : group) EXPECT_TRUE(one.wins <= other.wins || one.place < other.place);
  }
  EXPECT_EQ(wins, losses);
  EXPECT_EQ(places.size(), 26);

  passUntil(LAST_ROUND + MINUTE);
  const Contestant& own = *std::ranges::find(group, 1, &Contestant::player);
  std::map<int, int> reward = {{AwardKind::Prestige, 5 * (27 - own.place)},
                               {AwardKind::Coin, 1000 * own.wins},
                               {AwardKind::BattleSoul, 5 * own.longest}};
  // An entry with 0 would make the maps differ, so the kind is left out when ended is 0.
  if (own.ended) reward[AwardKind::StrengthenStone] = 5 * own.ended;
  EXPECT_EQ(world->known(1)->mails.at(0).attachment, reward);
}

TEST_F(TournamentWorld, nobodyBuysMoreThanTwiceHisStrength) {
  settleLordsAround({30});
  signUp(1, 30);
  Purse& purse = world->player(1).purse;
  purse = {.gold = 15 * 60};
  // 60 are paid for and 50 are taken; the other ten are refused without a charge, which leaves 150
  // gold.
  for (int i = 0; i < 60; ++i) ask(1, Ask::CheerTournament, {0});
  EXPECT_EQ(tournament(*world).cheers.at(1), 50);
  EXPECT_EQ(purse.gold, 15 * 10);
}

TEST_F(TournamentWorld, playersWinTwoOfThreeBoutsAndMoreWithCheers) {
  constexpr int LEVELS[] = {30, 50, 70}, TOURNAMENTS = 5;
  settleLordsAround({30, 50, 70});
  for (const int cheers : {0, 12}) {
    std::map<int, double> wins;  // by level
    for (int turn = 0; turn < TOURNAMENTS; ++turn) {
      int64_t id = 3 * turn;
      for (const int level : LEVELS) signUp(++id, level, cheers);
      passUntil(tournament(*world).begins + TOURNAMENT_LASTS);
      for (const Contestants& group : tournament(*world).groups)
        for (const Contestant& one : group)
          if (const Player& player = *world->known(one.player); !player.isLord)
            wins[player.level] += one.wins / double{TOURNAMENTS};
      // The next players can sign up only once the time for it has come again. The groups are read
      // before that.
      passUntil(Hours::nextOf(Hours::TOURNAMENT_SIGN_UP, now));
    }
    for (const auto& [level, won] : wins) {
      SCOPED_TRACE(std::to_string(level) + ", cheers: " + std::to_string(cheers));
      // Two thirds of 25 bouts are about 17; what is compared with the bounds is the mean over
      // five tournaments.
      EXPECT_GT(won, cheers ? 18 : 12);
      EXPECT_LE(won, cheers ? 25 : 20);
    }
  }
}
