/*
 * Brings the world boss at his hours, keeps his room informed, sells help against him and rewards
 * those who fought. One shared WorldBoss record holds his level, his soldiers and the harm done by
 * each player; come replaces it as a whole. Each player's own record is renewed by againstBoss
 * when it is first asked for after a coming, so code here reads it through that function. The
 * exception is wasHere, which needs the old stamp to tell who knew of the last coming.
 */
#include "server/training/WorldBoss.h"

#include <algorithm>
#include <ranges>

#include "engine/platform/Time.h"
#include "game/arena/ArenaAwardInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/VipFunc.h"
#include "proto/WorldBoss.h"
#include "proto/contest.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"
#include "server/social/Letters.h"

namespace {

// ---- How he comes

// Whoever has been here since then knows of him.
bool wasHere(const Player& player, int64_t since) {
  return !player.isLord && player.cameAt && mayFightBoss(player) && player.againstBoss.coming == since;
}

// That of those players, on average.
int nextLevel(const World& world) {
  constexpr int LEAST = 24, MOST = 89;
  int levels = 0, players = 0;
  for (const Player* player : world.everybody()) {
    if (!wasHere(*player, worldBoss.of(world).came)) continue;
    levels += player->level;
    ++players;
  }
  // Adding half the count rounds to the nearest level: 41 and 44 give (85 + 1) / 2 = 43. If nobody
  // counts, he keeps the level he had.
  return players ? std::clamp((levels + players / 2) / players, LEAST, MOST) : worldBoss.of(world).level;
}

// Letters and level come from the old record, so both are done before the assignment below wipes
// it. If he has no soldiers left, driveOff has already written the letters. The new came must be
// set before anybody is told, since tellWorldBoss calls this function while came is 0.
void come(World& world) {
  if (worldBoss.of(world).soldiers) writeBossLetters(world);
  const int level = nextLevel(world);
  WorldBoss& boss = worldBoss.change(world);
  boss = {.came = wallClock(), .level = level};
  // allSoldiers reads the new level, so this has to follow the assignment: level 40 gives
  // 4,000,000.
  boss.soldiers = boss.allSoldiers();
  tellAllOfBoss(world);
}

int64_t nextComing(const World& world) {
  const int64_t came = worldBoss.of(world).came;
  // Before his first coming there is no time to count from; tellWorldBoss brings that one about.
  return came ? Hours::nextOf(Hours::BOSS, came) : Happening::NEVER;
}

const Happening coming("the world boss comes", nextComing, come);

constexpr int MINUTES_BEFORE = 10;
const Happening near(
    "the world boss is near",
    [](const World& world) {
      const WorldBoss& boss = worldBoss.of(world);
      const int64_t time = nextComing(world) - MINUTES_BEFORE * MINUTE;
      // If he came less than ten minutes before his next hour, no warning is due: came 11:55, next
      // 12:00, warning time 11:50. The flag stops a second warning until come resets it.
      return boss.isAnnounced || time < boss.came ? Happening::NEVER : time;
    },
    [](World& world) {
      worldBoss.change(world).isAnnounced = true;
      announce(world, ChatText::BossNear, {Piece::number(MINUTES_BEFORE)});
    });

// ---- His room

msg::WorldBossHpResMsg stateOf(const World& world) {
  const WorldBoss& boss = worldBoss.of(world);
  msg::WorldBossHpResMsg state;
  state.set_bossmaxhp(boss.allSoldiers());
  state.set_bossnowhp(boss.soldiers);
  state.set_level(boss.level);
  if (!boss.soldiers) state.set_next(nextComing(world));
  return state;
}

msg::WorldBossRankResMsg rankingOf(const World& world) {
  constexpr size_t LISTED = 500;
  msg::WorldBossRankResMsg ranking;
  for (const BossFighter& fighter : bossRanking(world) | std::views::take(LISTED)) {
    msg::WorldBossPlayerRankItem& row = *ranking.add_players();
    // The row has been added already, so the size is its rank, counted from 1.
    row.set_id(ranking.players_size());
    row.set_name(fighter.player->name);
    row.set_damage(fighter.harm);
  }
  return ranking;
}

// Also of whoever comes back from a fight there.
const AnswersAsk enter(Ask::EnterWorldBoss, [](Session& session, const msg::IntReqMsg&) {
  session.rooms.insert(Session::Room::Boss);
  tellWorldBoss(session);
  session.send(rankingOf(session.world));
});

const AnswersAsk leave(Ask::LeaveWorldBoss, [](Session& session, const msg::IntReqMsg&) {
  session.rooms.erase(Session::Room::Boss);
});

// ---- What gold does

// A cheer helps until he comes anew.
const AnswersAsk cheer(Ask::CheerWorldBoss, [](Session& session, const msg::IntReqMsg&) {
  AgainstBoss& own = againstBoss(session);
  // pay stands last because it takes the gold: a boss driven off or a full count of cheers has to
  // refuse before that.
  if (!worldBoss.of(session.world).soldiers || own.cheers >= MOST_BOSS_CHEERS ||
      !pay(session, {.gold = BossPrice::Cheer}))
    return session.refuse();
  ++own.cheers;
  tellWorldBoss(session);
});

const AnswersAsk buyAttempt(Ask::BuyWorldBossAttempt, [](Session& session, const msg::IntReqMsg&) {
  if (!buy(session, VipFunc::BuyWorldBossAttempt, vipOf(session.player).bossBuyTimes))
    return session.refuse();
  // Adds to the attempts of this coming; againstBoss carries over what is not used up.
  ++againstBoss(session).bought;
  tellWorldBoss(session);
});

const AnswersAsk endPause(Ask::ClearWorldBossPause, [](Session& session, const msg::IntReqMsg&) {
  AgainstBoss& own = againstBoss(session);
  // Without a pause still running there is nothing to sell, so the request is refused before any
  // gold is taken.
  if (!worldBoss.of(session.world).soldiers || own.pauseUntil <= wallClock() ||
      !pay(session, {.gold = BossPrice::EndPause}))
    return session.refuse();
  own.pauseUntil = 0;
  tellWorldBoss(session);
});

}  // namespace

bool mayFightBoss(const Player& player) { return hasFunction(player, "btn_taofalvbu"); }

std::vector<BossFighter> bossRanking(const World& world) {
  std::vector<BossFighter> ranking;
  for (const auto& [id, harm] : worldBoss.of(world).harm) ranking.push_back({world.known(id), harm});
  // The map yields ids in ascending order and the sort is stable, so of two players with equal
  // harm the one with the lower id comes first.
  std::ranges::stable_sort(ranking, std::greater(), &BossFighter::harm);
  return ranking;
}

// What was bought is not lost.
AgainstBoss& againstBoss(Session& session) {
  const int64_t came = worldBoss.of(session.world).came;
  AgainstBoss& own = session.player.againstBoss;
  // A different stamp means that he has come anew, so fights, cheers and pause fall back to their
  // defaults. The stamp is also what wasHere goes by when the next level is worked out.
  if (own.coming != came) own = {.coming = came, .bought = own.bought};
  return own;
}

// fights stops at BOSS_ATTEMPTS, and settle then takes from bought instead: 3 fights and 2 bought
// leave 2, and after one more fight 1.
int bossAttemptsLeft(const AgainstBoss& own) { return BOSS_ATTEMPTS - own.fights + own.bought; }

void tellBossRoom(World& world) {
  // Both messages are the same for everybody in the room, so they are built once, before the loop.
  const msg::WorldBossHpResMsg state = stateOf(world);
  const msg::WorldBossRankResMsg ranking = rankingOf(world);
  for (Session* each : world.everybodyIn(Session::Room::Boss)) {
    each->send(state);
    each->send(ranking);
  }
}

// In a new world he comes with the first player who may fight him.
void tellWorldBoss(Session& session) {
  if (!mayFightBoss(session.player)) return;
  // Has to come before the lookups below, because come replaces the record and its harm.
  if (!worldBoss.of(session.world).came) come(session.world);
  const AgainstBoss& own = againstBoss(session);
  const auto& harm = worldBoss.of(session.world).harm;
  const auto done = harm.find(session.player.id);
  msg::WorldBossUserResMsg standing;
  standing.set_damage(done == harm.end() ? 0 : done->second);
  standing.set_goldbuffcount(own.cheers);
  standing.set_times(bossAttemptsLeft(own));
  standing.set_cd(own.pauseUntil);
  session.send(standing);
  session.send(stateOf(session.world));
}

void tellAllOfBoss(World& world) {
  for (const Session* each : world.everybodyHere()) tellWorldBoss(world.session(each->player.id));
  tellBossRoom(world);
}

void writeBossLetters(World& world) {
  constexpr int PART = 10;  // of what such a place brings in the arena
  int place = 0;
  for (const BossFighter& fighter : bossRanking(world)) {
    // The place is counted before anyone is skipped, so lords take up places though they get no
    // letter: a player behind two lords is third.
    const ArenaAwardInfo* award = getArenaAward(++place);
    if (fighter.player->isLord || !award) continue;
    writeLetter(world.session(fighter.player->id),
                {.title = "讨伐吕布",
                 .content = "主公，此次讨伐吕布，您共歼敌" + std::to_string(fighter.harm) + "人，名列第" +
                            std::to_string(place) + "位。特备薄礼，犒赏三军。",
                 .attachment = {{AwardKind::Coin, award->coin / PART},
                                {AwardKind::Prestige, award->prestige / PART}}});
  }
}
