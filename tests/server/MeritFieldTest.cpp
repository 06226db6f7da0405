/*
 * Checks the field of five opponents that are fought for merit: who stands there, what a win or a
 * collect brings, and how the level changes by day. Players log in from prepared records, some
 * with a field written into them, and told holds the latest state that the server sent. The clock
 * starts a minute before midnight, so a test can cross into the next day by moving now.
 */
#include <atomic>

#include "engine/platform/Time.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/campaign.pb.h"
#include "tests/server/Fighting.h"
#include "tests/server/Prepared.h"
#include "tests/server/StandingClock.h"

using namespace testing;

namespace {

class MeritFieldTest : protected StandingClock, public Fighting {
 protected:
  MeritFieldTest() : StandingClock(1'800'057'540'000) {}  // a minute before midnight

  // A field with this date is still in force at login. One with an older date is replaced, which
  // the nights at the end rely on.
  static int64_t today() { return dateOf(wallClock()); }

  // Nobody there can withstand him.
  void standBefore(const MeritField& field) {
    Player player = prepared("champion");
    player.meritField = field;
    playAs(player);
    told = tom.hear<msg::SkyGodResMsg>();
  }
  // Wins the fight at this point, keeps the new state of the field in told and returns the merit
  // from the award.
  int meritFor(int point) {
    fight(BattleType::Merit, point);
    told = tom.hear<msg::SkyGodResMsg>();
    const auto award = tom.hear<msg::PropertiesResMsg>();
    EXPECT_EQ(award->type(), AwardShowType::Merit);
    return award->minstone();
  }
  // The flags follow the points 1 to 5: left top, left down, right top, right down and center. An
  // empty line-up means that the opponent has fallen.
  std::vector<bool> standing() const {
    return {!told->lefttop().empty(), !told->leftdown().empty(), !told->righttop().empty(),
            !told->rightdown().empty(), !told->center().empty()};
  }

  std::unique_ptr<msg::SkyGodResMsg> told;
};

}  // namespace

TEST_F(MeritFieldTest, itBeginsFourLevelsBelowThePlayer) {
  playAs(prepared("challenger"));
  told = tom.hear<msg::SkyGodResMsg>();
  EXPECT_EQ(told->level(), 21);
  EXPECT_THAT(standing(), Each(true));
  begin(BattleType::Merit, 4);
  const auto fight = battle();
  ASSERT_TRUE(fight);
  // Rebuilds the announced text from the fight: sixteen seats with commas between them, 0 for an
  // empty one. A hero 20069 at position 1 gives "0,20069,0" and so on.
  std::vector<std::string> seats(16, "0");
  for (const auto& hero : fight->list(0).eh())
    seats[static_cast<size_t>(hero.pos())] = std::to_string(hero.id());
  std::string lineUp;
  for (const std::string& seat : seats) lineUp += (lineUp.empty() ? "" : ",") + seat;
  EXPECT_EQ(told->rightdown(), lineUp) << "who was announced";
}

TEST_F(MeritFieldTest, whoFallsStaysDownAndTheLastOneRaisesTheLevel) {
  standBefore({.date = today(), .playerLevel = 92, .level = 21});
  EXPECT_EQ(meritFor(1), 10);
  EXPECT_THAT(standing(), ElementsAre(false, true, true, true, true));
  // Whoever has fallen cannot be fought again on the same day, so no merit can be had twice.
  begin(BattleType::Merit, 1);
  EXPECT_TRUE(refused());
  EXPECT_EQ(meritFor(5), 31);
  for (const int point : {2, 3, 4}) EXPECT_EQ(meritFor(point), 10);
  // The fifth win raises the level at once, but the places stay empty until the next day.
  EXPECT_EQ(told->level(), 22);
  EXPECT_THAT(standing(), Each(false));
}

TEST_F(MeritFieldTest, whoWasBeatenFallsWhateverIsAskedBeforeTheFightIsOver) {
  standBefore({.date = today(), .playerLevel = 92, .level = 21});
  begin(BattleType::Merit, 1);
  ASSERT_TRUE(battle());
  // The first fight is decided but not yet reported as over. A refused request in between must not
  // make the server forget it.
  begin(BattleType::Merit, 2, "900");  // no line-up
  EXPECT_TRUE(refused());
  ask(Ask::EndBattle, {BattleType::Merit, 1});
  told = tom.hear<msg::SkyGodResMsg>();
  EXPECT_THAT(standing(), ElementsAre(false, true, true, true, true));
}

TEST_F(MeritFieldTest, theFirstCollectIsFreeAndMoreCostGold) {
  standBefore({.date = today(), .playerLevel = 92, .level = 21});
  const auto gain = [this] { return tom.hear<msg::PropertiesResMsg>(); };
  ask(Ask::CollectMerit, {});
  EXPECT_EQ(gain()->minstone(), 17);
  ask(Ask::CollectMerit, {});
  // The price comes as a message of its own, before the merit.
  EXPECT_EQ(gain()->yuanbao(), -10);
  EXPECT_EQ(gain()->minstone(), 17);
}

TEST_F(MeritFieldTest, aWinCountsThatIsToldAfterMidnight) {
  // Four have fallen already, so the win at point 1 clears the field.
  standBefore({.date = today(), .playerLevel = 92, .level = 21, .fallen = {2, 3, 4, 5}});
  begin(BattleType::Merit, 1);
  ASSERT_TRUE(battle());
  // It is now a minute past midnight, and the new day's field arrives before the old fight is
  // reported as over.
  now += 2 * MINUTE;
  told = tom.hear<msg::SkyGodResMsg>();
  EXPECT_EQ(told->level(), 22) << "all have fallen";
  EXPECT_THAT(standing(), Each(true)) << "others have come";
  ask(Ask::EndBattle, {BattleType::Merit, 1});
  told = tom.hear<msg::SkyGodResMsg>();
  // The late report pays its merit but must not fell the newcomer at point 1.
  EXPECT_THAT(standing(), Each(true));
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->minstone(), 11);
}

namespace {

struct Night {
  int level;  // of the player by now
  MeritField before;
  int after;
};

class MeritFieldLevel : public MeritFieldTest, public WithParamInterface<Night> {};

}  // namespace

TEST_P(MeritFieldLevel, followsHowThePlayerDid) {
  Player player = prepared("challenger");
  player.level = GetParam().level;
  player.meritField = GetParam().before;
  playAs(player);
  EXPECT_EQ(tom.hear<msg::SkyGodResMsg>()->level(), GetParam().after);
}

// In order: nothing fought keeps 21; two levels gained by the player add two; three fights with
// two fallen cost one level; a cleared field keeps its raised 22; 4 is not lowered further; and
// nine levels gained would make 107, but 100 is the most.
INSTANTIATE_TEST_SUITE_P(
    Nights, MeritFieldLevel,
    Values(Night{25, {.date = 20260101, .playerLevel = 25, .level = 21}, 21},
           Night{27, {.date = 20260101, .playerLevel = 25, .level = 21}, 23},
           Night{25, {.date = 20260101, .playerLevel = 25, .level = 21, .fallen = {1, 2}, .fought = 3}, 20},
           Night{25,
                 {.date = 20260101, .playerLevel = 25, .level = 22, .fallen = {1, 2, 3, 4, 5}, .fought = 5},
                 22},
           Night{25, {.date = 20260101, .playerLevel = 25, .level = 4, .fought = 1}, 4},
           Night{99, {.date = 20260101, .playerLevel = 90, .level = 98}, 100}));
