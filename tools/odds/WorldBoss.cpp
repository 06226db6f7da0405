/*
 * Plays an afternoon against the world boss for lords of every third level from 26 to 89, once
 * without cheers and once with five, and prints how long the lords need and what the player takes.
 * spend() builds a new world for each afternoon, settles the lords and the player, and moves the
 * clock minute by minute while he strikes three times. The clock and the folder belong to one
 * call, so afternoons have to follow one another.
 */
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/platform/Time.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Welcome.h"
#include "server/training/WorldBoss.h"
#include "tools/odds/Odds.h"

namespace {

constexpr int64_t SOME_DAY = 1'800'000'000'000;
constexpr int64_t PLAYER = 10001;
constexpr int MINUTES = 180;

// An afternoon of one player among the lords.
struct Afternoon {
  int lordsMinutes = MINUTES;  // until they are done
  double share = 0;            // that the player has taken by his three attempts, in percent
  int place = 0;               // at the end
};

Afternoon spend(const Player& like, int cheers) {
  int64_t now = Hours::nextOf(Hours::BOSS, SOME_DAY) + MINUTE;
  // The clock reads the local variable itself, so it must be released before this function
  // returns.
  driveWallClock([&now] { return now; }, std::chrono::minutes(0));
  const Settings settings{.folder =
                              std::filesystem::temp_directory_path() / ("boss-" + std::to_string(getpid()))};
  World world(settings);
  Course course(world);
  int64_t number = 1001;
  for (const Contender& lord : allLords()) {
    Player settler = lord.player;
    settler.id = number++;
    world.settle(std::move(settler));
  }
  Player player = like;
  player.id = PLAYER;
  player.isLord = false;
  player.cameAt = now;
  world.settle(std::move(player));
  course.goOn();
  world.act("comes", [&] { tellWorldBoss(world.session(PLAYER)); });

  Afternoon afternoon;
  // Kept as a reference, since the loop looks each minute at what is left of the boss.
  const WorldBoss& boss = worldBoss.of(world);
  for (int minute = 1; minute <= MINUTES; ++minute) {
    now += MINUTE;
    course.goOn();
    // Done means that a fiftieth or less is left, 20000 of a million soldiers. The minimum keeps
    // the first such minute, and without one it stays at 180.
    if (boss.soldiers <= boss.allSoldiers() / 50)
      afternoon.lordsMinutes = std::min(afternoon.lordsMinutes, minute);
    // His three attempts, each after the world has gone on to that minute.
    if (minute != 5 && minute != 15 && minute != 25) continue;
    world.act("strikes", [&] {
      // Set again before each strike, so that all three go in with the same cheers.
      againstBoss(world.session(PLAYER)).cheers = cheers;
      msg::BattleReqMsg wish;
      wish.set_battletype(BattleType::WorldBoss);
      answer(world.session(PLAYER), wish);
    });
  }
  for (const BossFighter& fighter : bossRanking(world)) {
    // Counted before the comparison, so the first in the ranking has place 1. The share stays 0
    // for somebody who is not in it.
    ++afternoon.place;
    if (fighter.player->id != PLAYER) continue;
    afternoon.share = 100.0 * fighter.harm / boss.allSoldiers();
    break;
  }
  driveWallClock(nullptr);
  std::error_code unimportant;
  std::filesystem::remove_all(settings.folder, unimportant);
  return afternoon;
}

const Odds worldBossOdds{"boss",
                         "how long the lords need for the world boss, and what an equal of theirs does", [] {
                           constexpr int FIRST_LEVEL = 26, LAST_LEVEL = 89, MOST_CHEERS = 5;
                           std::puts("level  the lords' minutes  his share  his place  with five cheers");
                           for (int level = FIRST_LEVEL; level <= LAST_LEVEL; level += 3)
                             for (const Contender& lord : allLords()) {
                               // Above the highest lord his equals are the lords of that highest
                               // level, raised to the level asked for: if the last lord had level
                               // 80, the row for 83 would use him.
                               if (lord.player.level != std::min(level, allLords().back().player.level))
                                 continue;
                               Player player = lord.player;
                               player.level = level;
                               const Afternoon plain = spend(player, 0), cheered = spend(player, MOST_CHEERS);
                               std::printf("%5d %19d %8.1f %% %10d %9.1f %% %5d\n", level, plain.lordsMinutes,
                                           plain.share, plain.place, cheered.share, cheered.place);
                             }
                         }};

}  // namespace
