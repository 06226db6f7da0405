/*
 * Tests how a world moves through time and what it still knows after a stop. Habits and happenings
 * made up at the top leave marks, in the kept Bells or in plain globals, and CourseTest counts
 * these after moving its clock, calling goOn or opening the world again from the same folder.
 * Other tests there throw inside a deed and look for traces of it. NeighboursTest repeats the most
 * delicate parts on a running server with guests, including one that crashes.
 */
#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "proto/social.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Lords.h"
#include "server/Shared.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/battle/Replays.h"
#include "tests/server/Hosted.h"
#include "tests/subjects/SmallServer.h"

namespace {

constexpr int64_t MIDNIGHT = 1'799'971'200'000;  // 15 January 2027, in Greenwich

// What lords and all of them together do in these tests.
struct Bells {
  // Counts the rings of all lords together, while each lord's hoes count his own.
  int rung = 0;
  std::vector<int64_t> hours;
  bool operator==(const Bells&) const = default;
};
KEPT(Bells, rung, hours)
const Shared<Bells> bells("test bells");

// Three rings a day for each lord, between six in the morning and six in the evening. Twenty lords
// make 60 a day.
const Habit ring("test: rings", {.times = 3, .from = 6h, .until = 18h}, [](Session& lord) {
  ++lord.player.purse.hoe;
  ++bells.change(lord.world).rung;
});

// Due an hour after the last strike, so it stays silent until a test puts a first hour into the
// list. It notes what the clock shows while it runs, which lets a test see whether it ran at its
// own time.
const Happening everyHour(
    "test: strikes the hour",
    [](const World& world) {
      const auto& hours = bells.of(world).hours;
      return hours.empty() ? Happening::NEVER : hours.back() + HOUR;
    },
    [](World& world) { bells.change(world).hours.push_back(wallClock()); });

// These two live outside the world, so neither open() nor a new fixture sets them back. A test
// that changes nextHour has to return it to NEVER, or the happening would go on in later tests.
int64_t nextHour = Happening::NEVER;
int hours = 0;
const Happening hourly(
    "test: an hour later each time", [](const World&) { return nextHour; },
    [](World&) {
      nextHour += HOUR;
      ++hours;
    });

// As a word to somebody who was not here yet when it was due.
int64_t isHereFrom = Happening::NEVER;
// Its time is midnight, but it names that time only once the clock has reached isHereFrom. So it
// first turns up when its time is already past.
const Happening word(
    "test: waits for somebody",
    [](const World&) { return wallClock() < isHereFrom ? Happening::NEVER : MIDNIGHT; },
    [](World&) {
      // Asks the clock again: were it turned back to midnight for this happening, nobody would be
      // here yet and the word would have to go on waiting.
      if (wallClock() >= isHereFrom) isHereFrom = Happening::NEVER;
    });

class CourseTest : public testing::Test {
 protected:
  // The clock is set before the world is opened, so that the world never sees the real time.
  CourseTest() {
    readFilesFrom({PROJECT_ROOT "/assets"});
    setTo(MIDNIGHT);
    open();
    for (int i = 0; i < 20; ++i)
      world->settle({.id = 1001 + i, .name = std::to_string(i), .sex = "m", .isLord = true});
  }
  // The clock's function holds this fixture's address and must not outlive it.
  ~CourseTest() override { driveWallClock(nullptr); }

  void setTo(int64_t time) {
    now = time;
    driveWallClock([this] { return now; }, 0min);
  }
  void open() {
    // The old world has to be gone before the new one reads the folder. Without this line the new
    // one would be built first, while the old one still lives.
    world.reset();
    // Tasks of the log are dropped here, not run.
    world = std::make_unique<World>(settings, [](WriteAheadLog::Task) {});
  }
  // A new Course each time: what has already happened must be remembered by the world, not by the
  // Course.
  void goOn() { Course(*world).goOn(); }
  int rung() const { return bells.of(*world).rung; }

  // The order matters: settings is made from folder, and world, declared last, is destroyed first,
  // while both are still there.
  Folder folder;
  const Settings settings{.folder = folder};
  int64_t now = 0;
  std::unique_ptr<World> world;
};

}  // namespace

TEST_F(CourseTest, aNewWorldHasADayBehindIt) {
  goOn();
  EXPECT_EQ(rung(), 20 * 3);
  // One hoe is his from the start, three come from the rings.
  for (const Player* lord : world->everybody()) EXPECT_EQ(lord->purse.hoe, 1 + 3);
  goOn();
  EXPECT_EQ(rung(), 20 * 3);
}

TEST_F(CourseTest, aDayIsMadeUpForAtMost) {
  goOn();
  open();
  setTo(MIDNIGHT + 3 * DAY);
  goOn();
  // Three days have passed, but only one is made up for: 60 + 60 rings, not 60 + 180.
  EXPECT_EQ(rung(), 20 * 3 * 2);
}

TEST_F(CourseTest, timePassesWithoutAServerAfterALookAhead) {
  setTo(MIDNIGHT + 5 * HOUR);
  goOn();
  setTo(MIDNIGHT);
  // The world has already lived until five in the morning, so a clock that shows midnight has to
  // start a day later. The answer keeps the hour and moves the date.
  EXPECT_EQ(Course(*world).startOfClock(), MIDNIGHT + DAY);
  setTo(MIDNIGHT + DAY);
  EXPECT_EQ(Course(*world).startOfClock(), MIDNIGHT + 2 * DAY);
}

TEST_F(CourseTest, allHappensInItsTurnAndAtItsTime) {
  goOn();
  // The first strike, from which the others follow.
  bells.change(*world).hours = {MIDNIGHT};
  // Steps of seven minutes meet a full hour only at midnight and at seven. The exact hours below
  // therefore show that a happening gets its own time, not that of the call.
  for (int minute = 0; minute <= 12 * 60; minute += 7) {
    setTo(MIDNIGHT + minute * MINUTE);
    goOn();
  }
  const std::vector<int64_t>& hours = bells.of(*world).hours;
  // The last step is at 11:54, so eleven strikes follow the first.
  ASSERT_EQ(hours.size(), 1 + 11u);
  for (size_t i = 0; i < hours.size(); ++i) EXPECT_EQ(hours[i], MIDNIGHT + static_cast<int64_t>(i) * HOUR);
  EXPECT_GT(rung(), 20 * 3 + 20) << "half of the day's are over";
  EXPECT_LT(rung(), 20 * 3 + 40);
}

TEST_F(CourseTest, whatCouldNotHappenAtItsTimeHappensLater) {
  goOn();
  // When he comes at one o'clock, midnight lies behind what the world has already been through.
  // The word must not be lost for that.
  isHereFrom = MIDNIGHT + HOUR;
  setTo(MIDNIGHT + 2 * HOUR);
  goOn();
  goOn();
  EXPECT_EQ(isHereFrom, Happening::NEVER);
}

TEST_F(CourseTest, whoStartsAgainAtTheSameTimeRepeatsNothing) {
  setTo(MIDNIGHT + 12 * HOUR);
  goOn();
  const int before = rung();
  open();
  goOn();
  EXPECT_EQ(rung(), before);
}

TEST_F(CourseTest, theDayBeginsForThoseWhoDoNothing) {
  goOn();
  world->settle({.id = 7, .name = "甲", .sex = "m", .today = {.date = dateOf(now), .escorts = 3}});
  // The last millisecond of the day.
  setTo(MIDNIGHT + DAY - 1);
  goOn();
  EXPECT_EQ(world->known(7)->today.escorts, 3);
  setTo(MIDNIGHT + DAY);
  goOn();
  EXPECT_EQ(world->known(7)->today.escorts, 0);
}

TEST_F(CourseTest, aThirdOfTheLordsIsHereAtAnyHour) {
  // The first twenty are settled again under their old numbers. That makes 399 lords, a third of
  // which is 133.
  for (int64_t lord = 1001; lord < 1400; ++lord)
    world->settle({.id = lord, .name = std::to_string(lord), .sex = "w", .isLord = true});
  for (int hour = 0; hour < 24; ++hour) {
    setTo(MIDNIGHT + hour * HOUR);
    const auto here =
        std::ranges::count_if(world->everybody(), [&](auto* lord) { return world->isHere(*lord); });
    EXPECT_NEAR(static_cast<double>(here), 133, 12) << hour;
  }
}

TEST_F(CourseTest, theSameDiceBringTheSameWeek) {
  readFilesFrom({PROJECT_ROOT "/assets", PROJECT_ROOT "/build/art"});
  // Each call has its own folder, world and Course and seeds the dice anew, so nothing but chance
  // left outside the dice could make two weeks differ.
  const auto week = [this] {
    const Folder place;
    const Settings there{.folder = place};
    World other(there, [](WriteAheadLog::Task) {});
    Course course(other);
    int64_t number = 1001;
    for (Player& lord : lords(50)) {
      lord.id = number++;
      other.settle(lord);
    }
    dice().seed(7);
    for (int hour = 0; hour <= 7 * 24 + 12; ++hour) {  // at midnight nobody has earned anything yet
      setTo(MIDNIGHT + hour * HOUR);
      course.goOn();
    }
    std::string all;
    for (const Player* lord : other.everybody()) all += written(*lord);
    return all;
  };
  const std::string first = week();
  // Two weeks in which nothing happened would be equal too.
  EXPECT_NE(first.find("earned"), first.npos) << "their carts have arrived";
  EXPECT_EQ(first, week());
}

// The machine stopped while two players' files were written.
TEST_F(CourseTest, whatWasHalfWrittenIsFinished) {
  world.reset();
  const Player rich{.id = 1001, .name = "甲", .purse = {.coin = 7}}, poor{.id = 1002, .name = "乙"};
  // Paths within the folder, each with the whole text that belongs there. From this both files can
  // be made anew, whether one is cut short or has too long an end.
  const json group = {{"players/1001.json", written(rich)}, {"players/1002.json", written(poor)}};
  ASSERT_TRUE(writeWhole(folder / "unfinished.json", group.dump()));
  ASSERT_TRUE(writeWhole(folder / "players/1001.json", written(rich).substr(0, 10)));
  ASSERT_TRUE(writeWhole(folder / "players/1002.json", written(poor) + " and the end of a longer one"));
  open();
  EXPECT_EQ(world->known(1001)->purse.coin, 7);
  EXPECT_EQ(world->known(1002)->name, "乙");
  EXPECT_FALSE(std::filesystem::exists(folder / "unfinished.json"));
}

// The latest word counts, and what was on its way when the machine stopped has never been.
TEST_F(CourseTest, theLogIsReadInItsOrder) {
  world.reset();
  // One line of the log: a group of files and the line end that closes it.
  const auto logged = [](int coin) {
    const Player player{.id = 1001, .name = "甲", .purse = {.coin = coin}};
    return json{{"players/1001.json", written(player)}}.dump() + '\n';
  };
  ASSERT_TRUE(writeWhole(folder / "unfinished-older.json", logged(1)));
  // The older log comes first, so 1 gives way to 2 and then to 3. The line with 4 is cut after 30
  // characters and does not count.
  ASSERT_TRUE(writeWhole(folder / "unfinished.json", logged(2) + logged(3) + logged(4).substr(0, 30)));
  open();
  EXPECT_EQ(world->known(1001)->purse.coin, 3);
}

TEST_F(CourseTest, whoeverOnlyLooksWritesNothing) {
  open();
  // His day already bears today's date, so that looking at him has no new day to begin.
  world->settle({.id = 1001, .today = {.date = dateOf(wallClock())}});
  const uint64_t before = world->log.latest();
  world->act("look", [&] { world->session(1001); });
  EXPECT_EQ(world->log.latest(), before);
  world->act("gain", [&] { ++world->session(1001).player.purse.coin; });
  EXPECT_GT(world->log.latest(), before);
}

TEST_F(CourseTest, replaysHaveTheirNumbersForEverAndGoAfterTheirTime) {
  world->act("test", [&] {
    EXPECT_EQ(keepReplay(*world, "[1]", 1), 1);
    // The last argument is for how many days it is kept: two days later the first is gone and the
    // second still there.
    EXPECT_EQ(keepReplay(*world, "[2]", 3), 2);
  });
  open();
  EXPECT_EQ(replay(*world, 1), "[1]");
  setTo(MIDNIGHT + 2 * DAY);
  // The first has to go by now, but its number is not given out again.
  world->act("test", [&] { EXPECT_EQ(keepReplay(*world, "[3]", 1), 3); });
  open();
  EXPECT_EQ(replay(*world, 1), std::nullopt);
  EXPECT_EQ(replay(*world, 2), "[2]");
  EXPECT_EQ(replay(*world, 3), "[3]");
}

TEST_F(CourseTest, aDeedThatFailsHasNotBegun) {
  const auto hoes = [this] { return world->known(1001)->purse.hoe; };
  const int before = hoes();
  const auto dig = [&](bool fails) {
    ++world->session(1001).player.purse.hoe;
    ++bells.change(*world).rung;
    if (fails) throw std::runtime_error("test");
  };
  // The error does not leave act, which answers false. Both the player and what the world shares
  // must be as before.
  EXPECT_FALSE(world->act("test", [&] { dig(true); }));
  EXPECT_EQ(hoes(), before);
  EXPECT_EQ(rung(), 0);
  EXPECT_TRUE(world->act("test", [&] {
    dig(false);
    // An attempt within a deed takes back its own part only: of the two hoes and two rings, one
    // each remains.
    EXPECT_FALSE(world->attempt("test", [&] { dig(true); }));
  }));
  EXPECT_EQ(hoes(), before + 1) << "what was done before the part that fails stays";
  EXPECT_EQ(rung(), 1);
}

TEST_F(CourseTest, aFightOfADeedThatFailsWasNeverFought) {
  constexpr int POINT = 20002;
  const auto fight = [this](const std::string& report) {
    world->reports.add(BattleType::Storyline, POINT, {.player = 1001, .report = report});
    return keepReplay(*world, report, 1);
  };
  const auto won = [this] { return world->reports.at(BattleType::Storyline, POINT).fights.size(); };
  world->act("test", [&] {
    EXPECT_EQ(fight("[1]"), 1);
    EXPECT_FALSE(world->attempt("test", [&] {
      EXPECT_EQ(fight("[2]"), 2);
      EXPECT_EQ(won(), 2u) << "the deed itself knows it";
      throw std::runtime_error("test");
    }));
    EXPECT_EQ(won(), 1u);
  });
  EXPECT_FALSE(world->act("test", [&] {
    fight("[3]");
    throw std::runtime_error("test");
  }));
  // The first round looks at the running world, the second at the one opened again, as a trace
  // might be left in memory or on the disk alone.
  for (const char* when : {"at once", "after a restart"}) {
    EXPECT_EQ(won(), 1u) << when;
    EXPECT_EQ(replay(*world, 1), "[1]") << when;
    EXPECT_EQ(replay(*world, 2), std::nullopt) << when;
    open();
  }
}

// Else he would never hear of it.
TEST_F(CourseTest, nobodyCountsAsToldByADeedThatFails) {
  // hoursTold belongs to the session and not to the player, so the session's own act has to put it
  // back.
  Session session(world->player(1001), *world);
  session.act("test", [&] { session.hoursTold = 1; });
  session.act("test", [&] {
    session.hoursTold = 2;
    throw std::runtime_error("test");
  });
  EXPECT_EQ(session.hoursTold, 1);
}

TEST_F(CourseTest, whatCountsOnByItselfHappensAsOftenAsItShould) {
  goOn();
  nextHour = now + HOUR;
  setTo(MIDNIGHT + 3 * DAY);
  goOn();
  // Unlike the habits, it is made up for in full: 72 hours in three days, each time asking anew
  // when the next is due.
  EXPECT_EQ(hours, 3 * 24);
  nextHour = Happening::NEVER;
}

TEST_F(CourseTest, aReplayMayBeOverBeforeItIsWritten) {
  for (int i = 0; i < 2; ++i) world->act("test", [&] { keepReplay(*world, "today's", 0); });
  setTo(MIDNIGHT + 2 * DAY);
  world->act("test", [&] { keepReplay(*world, "another", 1); });
  open();
  EXPECT_EQ(replay(*world, 2), std::nullopt);
  EXPECT_EQ(replay(*world, 3), "another");
}

// ---- On a whole server

namespace {

// A duel with whoever is named: the stronger side strikes twice as hard.
const Contest duel(99, {.opponents =
                            [](Session& session, const msg::BattleReqMsg& wish) {
                              // Someone the world does not know brings an empty army.
                              const Player* other = session.world.known(wish.relateduid());
                              return other ? armyOf(*other) : Army();
                            },
                        .strengthen = [](Session&, Army& army) { army.vigour = 2; },
                        .decided =
                            [](Session& session, const msg::BattleReqMsg&, const Battle& battle) {
                              // The purse merely serves as a place for the replay's number.
                              session.player.purse.merit = keepReplay(session.world, battle.report(), 1);
                            }});

class NeighboursTest : public Hosted {
 protected:
  ~NeighboursTest() override {
    // The server goes first, as it may still ask for the time while it stops.
    server.reset();
    driveWallClock(nullptr);
  }
};

}  // namespace

TEST_F(NeighboursTest, aContestBetweenPlayersCountsAtOnceAndIsSeenAgain) {
  Guest tom = guest(), ann = guest();
  enter(tom, "tom", "关羽");
  const int64_t other = enter(ann, "ann", "貂蝉");
  msg::BattleReqMsg wish;
  // The number under which the duel above was made.
  wish.set_battletype(99);
  wish.set_relateduid(other);
  tom.send(wish);
  ASSERT_TRUE(tom.hear<msg::BattleResMsg>());
  msg::IntReqMsg ask;
  ask.set_msgtype(Ask::BattleReport);
  ask.add_strparams("1");
  tom.send(ask);
  EXPECT_THAT(tom.hear<msg::BatReportResMsg>()->json(), testing::HasSubstr("貂蝉"));
}

TEST_F(NeighboursTest, theClockRunsOnFromWhereItWasSet) {
  const auto minuteNow = [] {
    const LocalTime now = localTime(wallClock());
    return now.hour * 60 + now.minute;
  };
  // In minutes since midnight: 23:58 is 1438.
  settings.clock = 23 * 60 + 58;
  open();
  EXPECT_EQ(minuteNow(), *settings.clock);
  const int64_t late = wallClock();
  // Three minutes later it is 00:01 of the next day, so a clock that kept only the hour would fall
  // back by a day.
  setWallClock(late + 3 * MINUTE);
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  // The next server can only go on from what was written, so wait for it before stopping this one.
  EXPECT_TRUE(soon([&] { return content(folder / "shared/progress.json").size() > 0; }));
  server.reset();
  driveWallClock(nullptr);

  settings.clock = {};
  open();
  EXPECT_GE(wallClock(), late) << "it would be yesterday again";
  server.reset();
  driveWallClock(nullptr);
  settings.clock = 12 * 60;
  open();
  EXPECT_EQ(minuteNow(), 12 * 60);
  EXPECT_GE(wallClock(), late) << "it is the next noon";
}

TEST_F(NeighboursTest, flowersAreWithBothOrWithNobodyWhateverStopsTheServer) {
  server.reset();
  constexpr int LIVES = 4;
  for (int life = 0; life < LIVES; ++life) {
    const SmallServer mortal(folder);
    const Settings there{.loginPort = mortal.loginPort()};
    Guest giver(there), ann(there);
    enter(giver, "giver" + std::to_string(life), "送" + std::to_string(life));
    // Ann is new in the first life only; later she returns under the same name to the same folder.
    // The givers are new each time, as one flag per player tells whether he has sent flowers.
    const int64_t id = life ? ann.arriveAgain("annie")->userid() : enter(ann, "annie", "貂蝉");
    msg::FriendReqMsg flowers;
    flowers.set_act(FriendAction::SendFlowers);
    flowers.set_fuid(id);
    flowers.add_params(1);
    giver.send(flowers);
    // In lives 1 and 3 the giver hears the answer before the crash. In 0 and 2 the crash may come
    // before or after the deed, and either is fine if both sides agree.
    if (life % 2) giver.hear<msg::FriendActionMsg>();
    mortal.crash();
  }
  open();
  int paid = 0, received = 0;
  for (const auto& file : std::filesystem::directory_iterator(folder / "players")) {
    const json player = json::parse(content(file));
    received += player.value("/friends/flowers"_json_pointer, 0);
    // A flag that is true adds 1, which matches the one flower sent in each life.
    paid += player.value("/today/hasSentFlowers"_json_pointer, false);
  }
  EXPECT_EQ(paid, received);
  EXPECT_GE(paid, LIVES / 2) << "who heard of it has paid";
}
