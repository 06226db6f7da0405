/*
 * Answers what a player asks about the arena apart from the fights: entering it, ending the pause
 * and buying a challenge. Replies are built in two layers: countsTold gives challenges, pause and
 * tonight's award, and allTold adds the player, his rivals, the first of the ladder, his fights
 * and his latest awards. A change of the counts sends the small reply, entering or new ranks the
 * whole one. tellArena puts the player on the ladder before his rank is read.
 */
#include "server/arena/Arena.h"

#include <algorithm>

#include "engine/platform/Time.h"
#include "game/arena/ArenaAwardInfo.h"
#include "proto/Arena.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/arena/Ladder.h"
#include "server/battle/Armies.h"
#include "server/player/Uses.h"

namespace {

// Milliseconds left, cut off at 0 once the pause is over, so that it also serves as a yes or no.
int64_t pauseOf(const Player& player) { return std::max<int64_t>(0, player.arena.pauseUntil - wallClock()); }

int challengesLeft(Player& player) {
  constexpr int FREE = 5;  // a day
  // With 2 bought and 6 fought today, 5 + 2 - 6 leaves 1.
  return FREE + player.today.uses[VipFunc::BuyArenaAttempt] - player.today.arenaFights;
}

void tell(const Rung& place, msg::RankObject& told) {
  const Player& player = *place.holder;
  const Army army = armyOf(player);
  told.set_userid(player.id);
  told.set_rank(place.rank);
  told.set_name(player.name);
  told.set_combatpower(powerOf(army));
  told.set_sex(player.sex);
  told.set_level(player.level);
  told.set_firstvalue(initiativeOf(army));
}

msg::ArenaResMsg countsTold(Session& session) {
  Player& player = session.player;
  msg::ArenaResMsg arena;
  arena.set_leavetimes(challengesLeft(player));
  // The client gets the time at which the pause ends, not what is left of it; a pause that is over
  // is told as 0.
  arena.set_cd(pauseOf(player) ? player.arena.pauseUntil : 0);
  const ArenaAwardInfo* tonight = getArenaAward(rankOf(session.world, player.id));
  arena.set_coin(std::to_string(tonight ? tonight->coin : 0));
  arena.set_prestige(std::to_string(tonight ? tonight->prestige : 0));
  return arena;
}

// The player comes first: then the last of them is the next one above him.
msg::ArenaResMsg allTold(Session& session) {
  const World& world = session.world;
  const Player& player = session.player;
  msg::ArenaResMsg arena = countsTold(session);
  tell({rankOf(world, player.id), &player}, *arena.add_ranklist());
  for (const Rung& rival : rivalsOf(world, player.id)) tell(rival, *arena.add_ranklist());
  // Sent apart, for he need not be among the rivals: from rank 30 the highest of them is rank 10.
  // An empty ladder has no holder to tell.
  if (const Rung first = firstRung(world); first.holder) tell(first, *arena.mutable_firstone());
  tellFights(player, arena);
  *arena.mutable_latelyawards() = awardsTold(player);
  return arena;
}

const AnswersAsk enter(Ask::Arena, [](Session& session, const msg::IntReqMsg&) { tellArena(session); });

const AnswersAsk endPause(Ask::ClearArenaPause, [](Session& session, const msg::IntReqMsg&) {
  const int price = priceOfArenaPause(pauseOf(session.player));
  // A price of 0 is refused before pay is reached, and the pause is lifted once pay has succeeded.
  if (!price || !pay(session, {.gold = price})) return session.refuse();
  session.player.arena.pauseUntil = 0;
  tellArenaCounts(session);
});

const AnswersAsk buyChallenge(Ask::BuyArenaAttempt, [](Session& session, const msg::IntReqMsg&) {
  if (!buy(session, VipFunc::BuyArenaAttempt, vipOf(session.player).arenaBuyNum)) return session.refuse();
  tellArenaCounts(session);
});

}  // namespace

bool canChallenge(Player& player) { return challengesLeft(player) > 0 && !pauseOf(player); }

void tellNewRivals(Session& session) {
  msg::ArenaResMsg arena = allTold(session);
  arena.set_isrefresh(1);
  session.send(arena);
}

void tellArena(Session& session) {
  if (!hasFunction(session.player, "btn_jinji")) return;
  joinLadder(session.world, session.player.id);
  session.send(allTold(session));
}

// Silent for a player without a rank; unlike tellArena, it does not put him on the ladder.
void tellArenaCounts(Session& session) {
  if (rankOf(session.world, session.player.id)) session.send(countsTold(session));
}
