/*
 * Plays thirty days on the ladder for one player in a world settled with the lords, five times
 * with different luck, and prints his rank after every fifth day. A Climber holds the world, its
 * folder and the time, and play() moves that time hour by hour, calling course_.goOn() after each
 * step. The tallies of won and lost fights come from the fight log of the player, not from the
 * answers to his challenges.
 */
#include <unistd.h>

#include <algorithm>
#include <cstdio>

#include "engine/platform/Time.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/arena/Ladder.h"
#include "server/battle/Armies.h"
#include "tools/odds/Odds.h"

namespace {

constexpr int64_t MIDNIGHT = 1'799'971'200'000;
constexpr int64_t PLAYER = 10001;
constexpr int FIRST_LEVEL = 14, DAYS = 30;

struct OwnFolder {
  ~OwnFolder() {
    std::error_code unimportant;
    std::filesystem::remove_all(path, unimportant);
  }
  // Named after the process, so that two runs at once do not share a folder.
  const std::filesystem::path path =
      std::filesystem::temp_directory_path() / ("ladder-" + std::to_string(getpid()));
};

// Thirty days of somebody who gains a level a day, is as strong as the lords of his level, and challenges the
// weakest whom he sees.
class Climber {
 public:
  explicit Climber(int luck) : luck_(luck) {
    dice().seed(static_cast<uint32_t>(luck));
    driveWallClock([this] { return now_; }, std::chrono::minutes(0));
    // Lords are numbered from 1001 on, which leaves room for 9000 of them before PLAYER.
    int64_t number = 1001;
    for (const Contender& lord : allLords()) {
      Player settler = lord.player;
      settler.id = number++;
      world_.settle(std::move(settler));
    }
    course_.goOn();
    grow(FIRST_LEVEL);
    world_.act("joins", [this] { joinLadder(world_, PLAYER); });
  }
  // The clock's function holds this object's address, so it has to go before the object does.
  ~Climber() { driveWallClock(nullptr); }

  void play(int day) {
    constexpr int FIRST_HOUR = 10, CHALLENGES = 5;
    // On day 0 this repeats what the constructor did, level 14, and on day 29 he is at level 43.
    grow(FIRST_LEVEL + day);
    for (int hour = 1; hour <= 24; ++hour) {
      now_ += HOUR;
      course_.goOn();
      count();
      if (hour >= FIRST_HOUR && hour < FIRST_HOUR + CHALLENGES) challenge();
    }
  }

  int rank() const { return rankOf(world_, PLAYER); }
  Mean won, beaten;  // of his challenges, and of the attacks on him

 private:
  void grow(int level) {
    std::vector<const Player*> equals;
    for (const Contender& lord : allLords())
      if (lord.player.level == level) equals.push_back(&lord.player);
    // The level shifts the choice as well as the luck: at level 14 with luck 1 and four equals, 15
    // % 4 takes the last of them. Each level he passes through needs at least one lord, since a
    // remainder by zero is undefined.
    Player player = *equals[static_cast<size_t>(level + luck_) % equals.size()];
    // He takes over another lord's body each day, but keeps his own today and arena, and with them
    // the fight log that count() reads.
    if (const Player* before = world_.known(PLAYER)) {
      player.today = before->today;
      player.arena = before->arena;
    }
    player.id = PLAYER;
    player.isLord = false;
    world_.settle(std::move(player));
  }

  void challenge() {
    const std::vector<Rung> rivals = rivalsOf(world_, PLAYER);
    // Among equally weak rivals the first is taken. The list must not be empty, as the result is
    // dereferenced at once.
    const Rung& weakest = *std::ranges::min_element(
        rivals, {}, [](const Rung& rival) { return powerOf(armyOf(*rival.holder)); });
    msg::BattleReqMsg wish;
    wish.set_battletype(BattleType::Arena);
    wish.set_relateduid(weakest.holder->id);
    wish.add_battleparams(weakest.rank);
    world_.act("challenge", [&] { answer(world_.session(PLAYER), wish); });
    count();
  }

  void count() {
    for (const LadderFight& fight : world_.known(PLAYER)->arena.fights) {
      // counted_ holds the time of the latest fight counted and only grows, so calling this again
      // counts no fight twice.
      if (fight.time <= counted_) continue;
      counted_ = fight.time;
      (fight.isDefence ? beaten : won).add(fight.result == 1);
    }
  }

  const int luck_;
  int64_t now_ = MIDNIGHT, counted_ = 0;
  // The order of these members matters: each one is built from those above it, and on the way out
  // the course and the world go before their folder is deleted.
  const OwnFolder folder_;
  const Settings settings_{.folder = folder_.path};
  World world_{settings_};
  Course course_{world_};
};

const Odds arena{
    "arena", "how somebody climbs in thirty days who is as strong as the lords of his level", [] {
      constexpr int LIVES = 5;
      for (int luck = 1; luck <= LIVES; ++luck) {
        Climber climber(luck);
        std::printf("rank %d", climber.rank());
        for (int day = 0; day < DAYS; ++day) {
          climber.play(day);
          if (day % 5 == 4) std::printf(", %d", climber.rank());
        }
        // Both daily figures divide by the days: 60 attacks of which 15 succeed give 2.0 and 0.5.
        std::printf(": he wins %.0f %%, is attacked %.1f times a day and beaten %.1f times\n",
                    100 * climber.won.of(), 1.0 * climber.beaten.count / DAYS, climber.beaten.sum / DAYS);
      }
    }};

}  // namespace
