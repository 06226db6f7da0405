/*
 * Tests the boss whom the whole server fights together: his hours, his strength, the attempts of a
 * player and what a blow brings. The first group uses a world without a server; there a test moves
 * the clock, lets the course of things go on and looks straight into the boss and the players. The
 * second group connects two guests to a server, since it is about what others in the room hear.
 */
#include "server/training/WorldBoss.h"

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "proto/contest.pb.h"
#include "proto/road.pb.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Lords.h"
#include "server/Welcome.h"
#include "tests/server/Neighbours.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

constexpr int64_t MORNING = 1'799'971'200'000 + 8 * HOUR;  // 15 January 2027, in Greenwich

constexpr int64_t PLAYER = 10001, OTHER = 10002;

// A world whose clock the test moves, with two players and all the lords.
class WorldBossTest : public Test {
 protected:
  WorldBossTest() {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
    driveWallClock([this] { return now; }, 0min);
  }
  // The clock's function reads a member of this object, so it has to be taken away before the
  // object is gone.
  ~WorldBossTest() override { driveWallClock(nullptr); }

  void settleLords() {
    int64_t number = 1001;
    for (Player& lord : lords(400)) {
      lord.id = number++;
      world.settle(std::move(lord));
    }
    course.goOn();
  }
  void come(int64_t id, const std::string& name) {
    Player player = prepared(name);
    player.id = id;
    player.cameAt = now;
    world.settle(std::move(player));
    act(id, tellWorldBoss);
  }
  void act(int64_t id, const std::function<void(Session&)>& deed) {
    ASSERT_TRUE(world.act("test", [&] { deed(world.session(id)); }));
  }
  void ask(int64_t id, int what) {
    msg::IntReqMsg ask;
    ask.set_msgtype(what);
    act(id, [&](Session& session) { answer(session, ask); });
  }
  // How many soldiers it has cost him.
  int fight(int64_t id) {
    // The course does not run in between, so the difference is this player's doing alone. A fight
    // that is refused gives 0, which the tests use to see a refusal.
    const int before = boss.soldiers;
    msg::BattleReqMsg wish;
    wish.set_battletype(BattleType::WorldBoss);
    wish.add_battleparams(1);
    act(id, [&](Session& session) { answer(session, wish); });
    return before - boss.soldiers;
  }
  // Unlike moving now by itself, this also lets the world act: the lords strike, and a boss comes
  // or goes.
  void pass(int64_t time) {
    now += time;
    course.goOn();
  }
  const Player& player(int64_t id) const { return *world.known(id); }

  Folder folder;
  const Settings settings{.folder = folder};
  int64_t now = MORNING;
  World world{settings, [](WriteAheadLog::Task) {}};
  Course course{world};
  // Refers to the living boss, so tests see each change without asking again. The members above
  // are built in their order, and each needs the ones before it.
  const WorldBoss& boss = worldBoss.of(world);
};

}  // namespace

TEST_F(WorldBossTest, hasThreeAttemptsWithAPauseBetweenThem) {
  EXPECT_EQ(boss.came, 0) << "nobody is there whom he could fight";
  come(PLAYER, "challenger");
  EXPECT_EQ(boss.soldiers, 2'500'000);
  // The coins are read before the blow is struck, since declarators are worked through from left
  // to right. He earns a coin for every five soldiers.
  const int coins = player(PLAYER).purse.coin, harm = fight(PLAYER);
  EXPECT_GT(harm, 0);
  EXPECT_EQ(player(PLAYER).purse.coin, coins + harm / 5);
  EXPECT_EQ(fight(PLAYER), 0) << "he rests";
  ask(PLAYER, Ask::ClearWorldBossPause);
  EXPECT_GT(fight(PLAYER), 0);
  now += 5 * MINUTE;
  EXPECT_GT(fight(PLAYER), 0);
  now += 5 * MINUTE;
  EXPECT_EQ(fight(PLAYER), 0) << "that was his last attempt";
  ask(PLAYER, Ask::BuyWorldBossAttempt);
  EXPECT_GT(fight(PLAYER), 0);
  // 20 for ending the pause and 20 for the fourth attempt, against 5 from each of the four fights
  // that counted: 20 less in all.
  EXPECT_EQ(player(PLAYER).purse.gold, prepared("challenger").purse.gold - 20 - 20 + 4 * 5)
      << "each brings some";
}

TEST_F(WorldBossTest, leavesTheLastSoldiersOfHisToPlayers) {
  settleLords();
  come(PLAYER, "challenger");
  pass(MINUTE);
  EXPECT_EQ(boss.harm.size(), 1);
  pass(3 * HOUR);
  // Three hours of blows by the lords stop here, so that a player can strike the last one.
  EXPECT_EQ(boss.soldiers, 50'000);
  EXPECT_THAT(boss.harm, SizeIs(Le(50)));
  // A copy, while after is a reference; otherwise both would show the purse as it is now.
  const Purse before = player(PLAYER).purse;
  EXPECT_EQ(fight(PLAYER), 50'000);
  const Purse& after = player(PLAYER).purse;
  // 10'000 is the usual fifth of the 50'000 soldiers, and the other 50'000 come on top of it.
  EXPECT_EQ(after.coin, before.coin + 50'000 + 10'000);
  EXPECT_EQ(after.peach, before.peach + 5);
  EXPECT_EQ(after.heroSoul, before.heroSoul + 5);
  ASSERT_THAT(player(PLAYER).mails, SizeIs(1));
  EXPECT_THAT(player(PLAYER).mails[0].content, HasSubstr("50000人"));

  now += 5 * MINUTE;
  EXPECT_EQ(fight(PLAYER), 0) << "he is gone";
  pass(3 * HOUR);
  EXPECT_EQ(boss.came, MORNING + 4 * HOUR + 30 * MINUTE);
  EXPECT_THAT(player(PLAYER).mails, SizeIs(1));
}

TEST_F(WorldBossTest, comesAtHisHoursWhateverTheServerDoes) {
  settleLords();
  come(PLAYER, "challenger");
  fight(PLAYER);
  pass(10 * HOUR);  // 18:00
  EXPECT_THAT(player(PLAYER).mails, SizeIs(1)) << "also when nobody has driven him off";
  now += 3 * HOUR;  // there is no server
  // A new Course on the same world stands for a server that starts at 21:00. It has to make up for
  // the boss of 19:00 and for the two hours of the lords' blows since.
  Course(world).goOn();
  EXPECT_EQ(boss.came, MORNING + 11 * HOUR);  // 19:00
  EXPECT_LT(boss.soldiers, boss.allSoldiers() / 2);
  EXPECT_EQ(boss.level, 25) << "nobody was here";
}

TEST_F(WorldBossTest, isAsStrongAsThoseWhoWereHere) {
  come(PLAYER, "challenger");
  come(OTHER, "champion");
  // The mean is rounded up: levels 20 and 23 would give 22. Later only OTHER looks at the boss
  // again, so the next one goes by his level alone, up to 89.
  const int average = (player(PLAYER).level + player(OTHER).level + 1) / 2;
  pass(5 * HOUR);
  EXPECT_EQ(boss.level, average);
  act(OTHER, tellWorldBoss);
  pass(7 * HOUR);
  EXPECT_EQ(boss.level, std::min(player(OTHER).level, 89));
}

TEST_F(WorldBossTest, isStruckHarderAfterCheers) {
  constexpr int TRIES = 3;
  come(PLAYER, "champion");
  int plain = 0, cheered = 0;
  for (int i = 0; i < TRIES; ++i, now += 5 * MINUTE) plain += fight(PLAYER);
  for (int i = 0; i < 6; ++i) ask(PLAYER, Ask::CheerWorldBoss);
  EXPECT_EQ(player(PLAYER).againstBoss.cheers, 5);
  // Gives the three attempts back, so that both sums come from equally many fights.
  world.session(PLAYER).player.againstBoss.fights = 0;
  for (int i = 0; i < TRIES; ++i, now += 5 * MINUTE) cheered += fight(PLAYER);
  EXPECT_GT(cheered, plain * 3 / 2);
}

// ---- What his room hears

class WorldBossRoomTest : public Neighbours {
 protected:
  WorldBossRoomTest() {
    // Must be set before open(), which starts the server with these settings.
    settings.players = PROJECT_ROOT "/server/prepared";
    open();
  }

  // Hears the first ranking while entering, so that a ranking heard later belongs to a blow.
  struct Visitor : Guest {
    Visitor(const Settings& server, const std::string& name) : Guest(server) {
      EXPECT_TRUE(arriveAgain(name, name));
      ask(Ask::EnterWorldBoss);
      EXPECT_TRUE(hear<msg::WorldBossRankResMsg>());
    }
    void ask(int what) {
      msg::IntReqMsg ask;
      ask.set_msgtype(what);
      send(ask);
    }
    void fight() {
      msg::BattleReqMsg wish;
      wish.set_battletype(BattleType::WorldBoss);
      wish.add_battleparams(1);
      send(wish);
    }
  };
};

TEST_F(WorldBossRoomTest, feelsEverybodysBlows) {
  Visitor tom(server->settings(), "challenger"), ann(server->settings(), "veteran");
  tom.fight();
  ann.fight();
  const auto blow = [](Guest& guest) {
    EXPECT_TRUE(guest.hear<msg::BattleResMsg>());
    const auto coins = guest.hear<msg::PropertiesResMsg>();
    EXPECT_EQ(coins->type(), AwardShowType::WorldBoss);
    const auto own = guest.hear<msg::WorldBossUserResMsg>();
    EXPECT_EQ(own->times(), 2);
    EXPECT_EQ(own->damage() / 5, coins->coin());
    EXPECT_EQ(coins->wusoul(), 20);
    return own->damage();
  };
  // Either may be asked first, as each guest reads only his own messages.
  const int both = blow(tom) + blow(ann);
  for (Guest* guest : std::initializer_list<Guest*>{&tom, &ann}) {
    auto state = guest->hear<msg::WorldBossHpResMsg>();
    auto ranking = guest->hear<msg::WorldBossRankResMsg>();
    // With one player in it, this ranking was sent between the two blows, so the next pair is the
    // one that counts both. If the room was told just once, the first already does.
    if (ranking->players_size() < 2) {
      state = guest->hear<msg::WorldBossHpResMsg>();
      ranking = guest->hear<msg::WorldBossRankResMsg>();
    }
    EXPECT_EQ(state->bossnowhp(), state->bossmaxhp() - both);
    ASSERT_EQ(ranking->players_size(), 2);
    EXPECT_GE(ranking->players(0).damage(), ranking->players(1).damage());
  }
}

// He comes from the road, and has looked at it once more on the way.
TEST_F(WorldBossRoomTest, isHeardOfByWhoeverHasLeftAnotherRoomSince) {
  Visitor tom(server->settings(), "challenger"), ann(server->settings(), "veteran");
  msg::TransFoodReqMsg road;
  for (const int action : {EscortAction::Enter, EscortAction::Leave}) {
    road.set_msgtype(action);
    tom.send(road);
  }
  // Waits for the road's answer, so that the server has dealt with his visit there before ann
  // strikes.
  ASSERT_TRUE(tom.hear<msg::TransInfoResMsg>());
  ann.fight();
  EXPECT_TRUE(tom.hear<msg::WorldBossHpResMsg>());
}
