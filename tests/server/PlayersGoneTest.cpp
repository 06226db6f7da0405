/*
 * Checks that a world goes on when files of its players are deleted between two runs. The fixture
 * keeps a World on a folder and a Course that drives it. The test enters players in events, ladder
 * and leagues, begins again without some of them, then asks and plays on. Whatever failure the
 * server reports meanwhile fails the test, even where no EXPECT looks.
 */
#include "engine/Owner.h"
#include "proto/Ask.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/arena/Ladder.h"
#include "server/arena/Tournament.h"
#include "server/league/League.h"
#include "tests/server/OwnWorld.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

constexpr int64_t PLAYER = 10001, FRIEND = 10002, FIRST_LORD = 1001;

class PlayersGoneTest : public OwnWorld {
 protected:
  PlayersGoneTest() {
    dice().seed(1);
    failuresTo([](const std::string& failure) { ADD_FAILURE() << failure; });
    beginWithout({});
  }
  ~PlayersGoneTest() override { failuresTo(nullptr); }

  // Somebody has taken their files away before it begins again.
  void beginWithout(const std::vector<int64_t>& players) {
    // The Course is built on *world, so it has to go first.
    course.reset();
    // The files must be complete before any is removed, or the write would bring a deleted player
    // back.
    world.reset();  // which writes what is left
    for (const int64_t id : players)
      ASSERT_TRUE(std::filesystem::remove(folder / "players" / (std::to_string(id) + ".json")));
    world = std::make_unique<World>(settings, [](WriteAheadLog::Task) {});
    course = std::make_unique<Course>(*world);
  }
  void goOnUntil(int64_t time) {
    now = time;
    course->goOn();
  }
  void ask(int64_t player, int what) {
    msg::IntReqMsg ask;
    ask.set_msgtype(what);
    EXPECT_TRUE(world->act("test", [&] { answer(world->session(player), ask); })) << what;
  }

  std::unique_ptr<Course> course;
};

}  // namespace

TEST_F(PlayersGoneTest, areLeftOutWhereverTheyWereNamed) {
  const int64_t midnight = now;
  settleLords(60);
  goOnUntil(midnight + 18 * HOUR);
  for (const int64_t id : {PLAYER, FRIEND}) {
    Player player = prepared("champion");
    player.id = id;
    player.name = std::to_string(id);
    player.cameAt = now;
    world->settle(std::move(player));
    for (const int what : {Ask::EnterWorldBoss, Ask::JoinTournament}) ask(id, what);
  }
  goOnUntil(midnight + 20 * HOUR + MINUTE);  // the leagues are fighting
  world->act("test", [&] {
    for (auto& [number, league] : changeLeagues(*world).all) league.applicants = {{FRIEND, now}};
    for (const int64_t id : {FRIEND, PLAYER}) joinLadder(*world, id);
  });
  std::vector<int64_t> gone = {FRIEND};
  // Every third lord goes: 1001, 1004 and so on up to 1058, twenty of the sixty.
  for (int64_t lord = FIRST_LORD; lord < FIRST_LORD + 60; lord += 3) gone.push_back(lord);
  beginWithout(gone);
  for (const Rung& rival : rivalsOf(*world, PLAYER)) EXPECT_TRUE(rival.holder);

  goOnUntil(midnight + 21 * HOUR + 5 * MINUTE);  // the tournament is on
  const Contestants& group = tournament(*world).groups.at(0);
  const auto isFirst = [](const Contestant& one) { return one.place <= 2 && one.player != PLAYER; };
  // Somebody from the first two places goes while the tournament is running. The result is
  // dereferenced at once, so group 0 must hold such a contestant besides PLAYER.
  beginWithout({std::ranges::find_if(group, isFirst)->player});
  for (const int what : {Ask::EnterWorldBoss, Ask::EnterTournament, Ask::LeagueBattle}) ask(PLAYER, what);
  // Hour 37 is 13:00 of the next day.
  goOnUntil(midnight + 37 * HOUR);
  EXPECT_THAT(world->known(PLAYER)->mails, Not(IsEmpty()));
}
