/*
 * Checks the players who come ready made as JSON files. Those listed by name are tested one by
 * one: their state must be one that play could have led to, and a server must let them in with
 * their line-ups. Other tests fight the battles that the tour shows, open servers on a folder of
 * such files, and see that relative times are worked out and slips in a file are refused.
 */
#include "proto/Battle.h"
#include "proto/formation.pb.h"
#include "server/item/Items.h"
#include "tests/server/Plausible.h"
#include "tests/server/Playing.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

class PreparedPlayer : public Playing, public WithParamInterface<const char*> {
 protected:
  const Player player = prepared(GetParam());
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(All, PreparedPlayer,
                         Values("newcomer", "unlucky", "traveller", "besieger", "challenger", "regular",
                                "returned", "veteran", "patron", "champion"));

TEST_P(PreparedPlayer, couldHavePlayedLikeThis) { expectPlausible(player); }

// The tour shows what follows their wins.
TEST(PreparedPlayers, winWhereTheTourNeedsIt) {
  // No server is opened here, so the test itself has to say where the tables are read from.
  readFilesFrom({PROJECT_ROOT "/assets"});
  // The point is a template parameter because storyline and challenge points are different types.
  const auto wins = [](const char* name, const auto& point) {
    const Player player = prepared(name);
    const Army army = armyOf(player), enemies = armyOf(point, player.level);
    // The number decides how a fight goes, so one win would prove little. He has to win with each
    // from 0 to 199.
    for (uint32_t number = 0; number < 200; ++number)
      if (fight(BattleType::Storyline, army, enemies, number).winner != 1) return false;
    return true;
  };
  EXPECT_TRUE(wins("traveller", *table<StorylinePointInfo>().find(20013)));
  EXPECT_TRUE(wins("besieger", *table<StorylinePointInfo>().find(20029)));
  EXPECT_TRUE(wins("challenger", *table<ChallengePointInfo>().find(7)));
}

TEST_P(PreparedPlayer, isWelcome) {
  playAs(player);
  for (const SavedLineUp& lineUp : player.lineUps) {
    msg::ZhenfaReqMsg wish;
    wish.set_currentlyzhenfaid(lineUp.formation);
    tom.send(wish);
    EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->currentlyzhenfaid(), lineUp.formation);
  }
}

TEST_F(Hosted, aPreparedPlayerLogsInWithHisFilesName) {
  settings = {.folder = folder, .players = PROJECT_ROOT "/server/prepared", .loginPort = 0, .gamePort = 0};
  // The second start finds the folder as the first one left it, and he must still get in.
  for (int start = 0; start < 2; ++start) {
    open();
    EXPECT_EQ(guest().arriveAgain("veteran", "veteran")->name(), prepared("veteran").name);
  }
}

// The name is the password too, and a password is longer than a name must be.
TEST_F(Hosted, aPreparedPlayerWithTooShortANameIsNamed) {
  settings.players = folder / "prepared";
  std::filesystem::create_directories(settings.players);
  ASSERT_TRUE(writeWhole(settings.players / "tom.json", "{}"));
  EXPECT_THROW(open(), std::runtime_error);
}

TEST_F(Hosted, aFolderOfPreparedPlayersIsThereOrRefused) {
  settings.players = folder / "perpared";
  EXPECT_THROW(open(), std::runtime_error);
  // A mistyped path must not be created as an empty folder, which would hide the mistake.
  EXPECT_FALSE(std::filesystem::exists(settings.players));
}

TEST(PreparedPlayers, countTheirTimesFromNow) {
  driveWallClock([] { return 1'800'000'000'000; }, 0min);  // 15 January 2027, 8 o'clock
  const Player player =
      preparedPlayer(R"({"today": {"date": "today-1d"}, "morale": {"since": "now-90min"}, "name": "林"})");
  // One day before the 15th, reckoned as a date and not as a time.
  EXPECT_EQ(player.today.date, 20270114);
  EXPECT_EQ(player.morale.since, 1'800'000'000'000 - 90 * MINUTE);
  // Later tests in this process use the same clock, so it is given back.
  driveWallClock(nullptr);
}

TEST(PreparedPlayers, haveNothingThatNoPlayerHas) {
  // The names golld and stars are unknown and must not be skipped in silence. The level is the
  // largest 32-bit int: it can be read as a number, yet no item has it.
  for (const char* slip :
       {R"({"purse": {"golld": 5}})", R"({"heroes": [{"id": 900, "stars": 2}]})",
        R"({"items": [{"type": 3, "row": 1, "level": 2147483647}]})", R"({"escort": {"cart": 7}})"})
    EXPECT_THROW(preparedPlayer(slip), std::runtime_error) << slip;
}
