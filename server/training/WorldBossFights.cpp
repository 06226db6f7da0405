/*
 * Settles how players and lords fight the world boss. For a battle, luBu checks attempts and pause
 * and sets him up with the soldiers he has left, cheer strengthens the army by what was paid for,
 * and settle books harm, reward and the attempt. Lords take turns by a timed happening that sends
 * the same battle request a player would, so their fights pass through the same functions. All
 * fights wear down one shared count of soldiers, and only a player can bring it to 0.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/training/WorldBossVo.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/WorldBoss.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/training/WorldBoss.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int64_t PAUSE = 5 * MINUTE;

// Whoever is further than that finds better arms more slowly.
int armsOf(int level) {
  constexpr int GROWN = 60;
  // Each level above 60 counts three quarters, rounded down: level 80 gives 60 + 20 * 3 / 4 = 75.
  return std::min(level, GROWN) + std::max(level - GROWN, 0) * 3 / 4;
}

// He fights with the soldiers whom the others have left him.
Army luBu(Session& session, const msg::BattleReqMsg&) {
  const WorldBoss& boss = worldBoss.of(session.world);
  const AgainstBoss& own = againstBoss(session);
  const bool mayFight = bossAttemptsLeft(own) > 0 && own.pauseUntil <= wallClock();
  const WorldBossVo* row = bossOf(boss.level);
  const HeroInfo* hero = row ? table<HeroInfo>().find(row->generals) : nullptr;
  if (!mayFight || !boss.soldiers || !hero) return {};
  Army army =
      armyOf(row->id, {{*hero, row->formation, boss.allSoldiers(), row->initialAnger}}, armsOf(boss.level));
  // The army is made at his full number and cut down only here. He is its one fighter, and harmOf
  // relies on that when it reads the first survivor.
  army.fighters.front().soldiers = boss.soldiers;
  return army;
}

void cheer(Session& session, Army& army) {
  // Cheers add up and do not compound: two at 10 percent would give 1.2, not 1.21.
  army.vigour *= 1 + againstBoss(session).cheers * HARM_BY_BOSS_CHEER / 100.0;
}

// The last of them are there for players.
int leftByLords(const WorldBoss& boss) { return boss.allSoldiers() / 50; }

// No survivor means that all he had left are gone. Lords must leave a fiftieth of the full number:
// at level 40 that is 80,000, so with 100,000 left a lord does at most 20,000. Below that mark the
// difference is negative, and max turns it into 0.
int harmOf(const WorldBoss& boss, const Session& fighter, const Battle& battle) {
  const auto& survivors = battle.outcome.course.ehre();
  const int harm = boss.soldiers - (survivors.empty() ? 0 : survivors[0].hp());
  return std::max(0, fighter.player.isLord ? std::min(harm, boss.soldiers - leftByLords(boss)) : harm);
}

void driveOff(Session& session) {
  announce(session.world, ChatText::LastBlowAtBoss, {session.player});
  // The ranking has a first place because settle books the harm of this player before it calls
  // here.
  announce(session.world, ChatText::BossDriven, {*bossRanking(session.world).front().player});
  writeBossLetters(session.world);
  tellAllOfBoss(session.world);
}

void settle(Session& session, const msg::BattleReqMsg&, const Battle& battle) {
  constexpr int FOR_A_COIN = 5;
  constexpr Purse FOR_COURAGE{.gold = 5, .purpleSoul = 12, .wuSoul = 20};
  constexpr Purse LAST_BLOW{.coin = 50'000, .peach = 5, .heroSoul = 5};
  WorldBoss& boss = worldBoss.change(session.world);
  const int harm = harmOf(boss, session, battle);
  boss.soldiers -= harm;
  boss.harm[session.player.id] += harm;
  Purse reward = FOR_COURAGE;
  // 12,000 soldiers bring 2,400 coins, and the last blow adds 50,000 to that.
  reward.coin = harm / FOR_A_COIN;
  if (!boss.soldiers) {
    reward.coin += LAST_BLOW.coin;
    reward.peach = LAST_BLOW.peach;
    reward.heroSoul = LAST_BLOW.heroSoul;
  }
  give(session, {.purse = reward}, AwardShowType::WorldBoss);
  AgainstBoss& own = againstBoss(session);
  // Free attempts are used first. luBu gives no opponent to a player without attempts, so after
  // three fights there is a bought one to take from.
  own.fights < BOSS_ATTEMPTS ? ++own.fights : --own.bought;
  own.pauseUntil = wallClock() + PAUSE;
  countDailyAction(session, DailyAction::FightBoss);
  if (!boss.soldiers) return driveOff(session);
  tellWorldBoss(session);
  tellBossRoom(session.world);
}

const Contest fights(BattleType::WorldBoss, {.opponents = luBu, .strengthen = cheer, .decided = settle});

// ---- The lords

constexpr size_t LORDS = 50;

// Ten of them at a time, until each of these has had his attempts.
size_t lordOf(int turn) {
  constexpr int AT_A_TIME = 10;
  // Turns 0 to 29 go three times through lords 0 to 9, turn 30 starts with lord 10, and turn 47 is
  // 1 * 10 + 7 = 17. A lord's turns are ten minutes apart, which outlasts PAUSE.
  return static_cast<size_t>(turn / (AT_A_TIME * BOSS_ATTEMPTS) * AT_A_TIME + turn % AT_A_TIME);
}

std::vector<const Player*> lordsNear(const World& world) {
  constexpr int FIRST_LEVEL = 24;
  std::vector<const Player*> lords = world.everybody();
  std::erase_if(lords, [](const Player* each) {
    return !each->isLord || each->level < FIRST_LEVEL || !mayFightBoss(*each);
  });
  std::ranges::stable_sort(lords, {}, [level = worldBoss.of(world).level](const Player* lord) {
    return std::abs(lord->level - level);
  });
  lords.resize(std::min(lords.size(), LORDS));
  return lords;
}

const Happening lordsFight(
    "lords fight the world boss",
    [](const World& world) {
      const WorldBoss& boss = worldBoss.of(world);
      // Before his first coming soldiers and level are both 0, so this holds then too and no lord
      // sets out.
      const bool areDone =
          boss.soldiers <= leftByLords(boss) || boss.lordsFights >= BOSS_ATTEMPTS * static_cast<int>(LORDS);
      return areDone ? Happening::NEVER : boss.came + (boss.lordsFights + 1) * MINUTE;
    },
    [](World& world) {
      // The turn is used up even when there is no lord for it; otherwise the happening would stay
      // due at the same time.
      const size_t next = lordOf(worldBoss.change(world).lordsFights++);
      const std::vector<const Player*> lords = lordsNear(world);
      if (next >= lords.size()) return;
      msg::BattleReqMsg wish;
      wish.set_battletype(BattleType::WorldBoss);
      answer(world.session(lords[next]->id), wish);
    });

}  // namespace
