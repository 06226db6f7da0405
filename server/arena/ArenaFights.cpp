/*
 * Carries a challenge from the request to the news of it. The contest is given rivalOf, which
 * checks the request and returns the opponent's army, settle, which books the result, and
 * tellArena for the end. settle counts the challenge, swaps places if the winner stood lower, logs
 * the fight for both sides and announces notable wins. Lords go the same way: their habit makes up
 * a request and hands it to answer.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Welcome.h"
#include "server/arena/Arena.h"
#include "server/arena/Ladder.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/battle/Replays.h"
#include "server/guide/Guide.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int64_t PAUSE = 300 * SECOND;
constexpr int DAYS = 90;  // that a fight can be seen again

// The request names the rank that the player has seen him on.
Army rivalOf(Session& session, const msg::BattleReqMsg& wish) {
  const int64_t player = session.player.id;
  // Whoever has no rank, no challenge left or a pause gets the counts and an empty army.
  if (!rankOf(session.world, player) || !canChallenge(session.player)) {
    tellArenaCounts(session);
    return {};
  }
  // Both the id and the rank must match. If the rival has moved since the player saw him, the
  // request fails and the new rivals are sent instead.
  for (const Rung& rival : rivalsOf(session.world, player))
    if (rival.holder->id == wish.relateduid() && wish.battleparams_size() &&
        rival.rank == wish.battleparams(0))
      return armyOf(*rival.holder);
  tellNewRivals(session);
  return {};
}

msg::ArenaLogResMsg told(const LadderFight& fight) {
  msg::ArenaLogResMsg log;
  log.set_reportid(fight.report);
  log.set_relatedname(fight.other);
  log.set_type(fight.isDefence ? 2 : 1);
  log.set_result(fight.result);
  log.set_rankchange(fight.places);
  log.set_createtime(fight.time);
  return log;
}

// The client knows his fights by their times.
void remember(Player& player, LadderFight fight) {
  constexpr size_t REMEMBERED = 20;
  std::vector<LadderFight>& fights = player.arena.fights;
  // Keeps the times strictly rising, so that they can tell fights apart: after a fight at 1000,
  // another one at 1000 or even 990 gets 1001.
  if (!fights.empty()) fight.time = std::max(fight.time, fights.back().time + 1);
  fights.push_back(std::move(fight));
  if (fights.size() > REMEMBERED) fights.erase(fights.begin());
}

// Nobody looks at what lords fight among themselves.
int rememberBoth(Session& session, const Player& rival, const Battle& battle, int places) {
  Player& player = session.player;
  if (player.isLord && rival.isLord) return 0;
  // The replay is kept for as many days as tellFights goes on listing the fight.
  LadderFight fight{.report = keepReplay(session.world, battle.report(), DAYS),
                    .other = rival.name,
                    .result = battle.outcome.winner,
                    .places = places,
                    .time = wallClock()};
  if (!player.isLord) remember(player, fight);
  if (rival.isLord) return fight.report;
  // Turned round for the defender: he sees the attacker's name and type 2. The result still names
  // the winner's side and places stays positive, so both have to be read together with the type.
  fight.other = player.name;
  fight.isDefence = true;
  Session& attacked = session.world.session(rival.id);
  remember(attacked.player, fight);
  // Taken from his list rather than from the local fight, because remember may have moved the time
  // by which he knows it.
  attacked.send(told(attacked.player.arena.fights.back()));
  if (places) notify(attacked, player.name + "胜了您，竞技场名次降" + std::to_string(places) + "名。");
  const bool mayLook =
      attacked.player.fight.type != BattleType::Arena;  // else when he has seen his own fight
  if (places && mayLook && attacked.isHeard()) tellArena(attacked);
  return fight.report;
}

void count(Session& session) {
  Player& player = session.player;
  ++player.today.arenaFights;
  // Cut down to a whole second before the pause is added: a fight at 12.7 s ends its pause at 312
  // s.
  player.arena.pauseUntil = wallClock() / SECOND * SECOND + PAUSE;
  countDailyAction(session, DailyAction::FightInArena);
  countGuideStep(session, GuidActionId::FightInArena);
  tellArenaCounts(session);  // before he has seen the end: he may be back sooner than that is reported
}

std::string newsOf(const Player& rival, const Battle& battle, int places) {
  constexpr const char* HOW[] = {"战平了", "战胜了", "败给了"};  // by the winner's side, 0 nobody
  return std::string("竞技场战报：您") + HOW[battle.outcome.winner] + rival.name +
         (places ? "，名次上升了" + std::to_string(places) + "名" : "") + "。可在挑战记录中观战。";
}

void settle(Session& session, const msg::BattleReqMsg& wish, const Battle& battle) {
  constexpr int FAMOUS = 10;
  World& world = session.world;
  Player& player = session.player;
  const Player& rival = *world.known(wish.relateduid());
  // Both ranks are read before the swap, for the gain, the news and the announcements need the old
  // ones. From 15 against 8 a win gives 7 places; a win against somebody lower moves nobody.
  const int own = rankOf(world, player.id), his = rankOf(world, rival.id);
  const bool rises = battle.isWon() && his < own;
  count(session);
  if (rises) swapPlaces(world, player.id, rival.id);
  const int places = rises ? own - his : 0;
  const int report = rememberBoth(session, rival, battle, places);
  if (!player.isLord) player.fight.news = newsOf(rival, battle, places);
  if (rises && his == 1) announce(world, ChatText::FirstInArena, {player});
  // Here the report is a real one: the player is no lord, so rememberBoth has kept the replay. A
  // win against the first ten counts even if it brings no places.
  if (battle.isWon() && his <= FAMOUS && !player.isLord)
    announce(world, ChatText::WonInArena, {player, rival, Piece::battleReport(report)});
}

const Contest arena(BattleType::Arena, {.opponents = rivalOf,
                                        .strengthen = strengthenAttacker,
                                        .decided = settle,
                                        .over = tellArena});

// One after the other, so that nobody is attacked much more often than others.
const Habit challenge("challenge in the arena", {.times = 3}, [](Session& lord) {
  const std::vector<Rung> rivals = rivalsOf(lord.world, lord.player.id);
  if (rivals.empty()) return;
  // The day moves the turn by 3 and each fight by 1. Id 10 on day 100 starts at 310, which among
  // seven rivals is index 2; after one fight it is 311 and index 3.
  const int64_t turn = lord.player.id + wallClock() / DAY * 3 + lord.player.today.arenaFights;
  const Rung& rival = rivals[static_cast<size_t>(turn) % rivals.size()];
  msg::BattleReqMsg wish;
  wish.set_battletype(BattleType::Arena);
  wish.set_relateduid(rival.holder->id);
  // rivalOf compares this rank, so it has to come from the same rung as the id.
  wish.add_battleparams(rival.rank);
  answer(lord, wish);
});

const GuideStep fight{GuidActionId::FightInArena, [](Player& player) {
                        return hasFunction(player, "btn_jinji") && canChallenge(player);
                      }};

}  // namespace

void tellFights(const Player& player, msg::ArenaResMsg& arena) {
  for (const LadderFight& fight : player.arena.fights)
    if (wallClock() < fight.time + DAYS * DAY) *arena.add_logs() = told(fight);
}
