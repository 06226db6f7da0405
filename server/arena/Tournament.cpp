/*
 * Answers players in the tournament's room and builds the messages that they get there. Entering
 * sends as much as the present stage has to show; signing up and cheering change the tournament
 * and send the player's own state back. The message builders are also used when a round has been
 * fought, so a player who enters late gets the same kinds of messages as those who were there. The
 * map of cheers doubles as the list of sign-ups: an entry, even of 0, means that its player takes
 * part.
 */
#include "server/arena/Tournament.h"

#include <algorithm>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Cheers.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/welfare/DailyQuests.h"

namespace {

const AnswersAsk enter(Ask::EnterTournament, [](Session& session, const msg::IntReqMsg&) {
  const Tournament& now = tournament(session.world);
  const Contestants* group = now.groupOf(session.player.id);
  // From now on he is among the viewers who are sent the rounds as they are fought.
  session.rooms.insert(Session::Room::Tournament);
  session.send(ownTournament(session.world, session.player.id));
  if (now.takesSignUps()) return;
  // Whoever is in no group gets an empty pairing. After the last round a group has no further one
  // to wait for, so its members get no pairing.
  if (now.round < TOURNAMENT_ROUNDS || !group)
    session.send(pairingOf(session.world, group ? *group : Contestants()));
  // Before the first round there are no places to show.
  if (!now.round || !group) return;
  session.send(standingsOf(session.world, *group));
  if (now.round == TOURNAMENT_ROUNDS)
    session.send(resultOf(*std::ranges::find(*group, session.player.id, &Contestant::player)));
});

const AnswersAsk leave(Ask::LeaveTournament, [](Session& session, const msg::IntReqMsg&) {
  session.rooms.erase(Session::Room::Tournament);
});

const AnswersAsk signUp(Ask::JoinTournament, [](Session& session, const msg::IntReqMsg&) {
  const Tournament& now = tournament(session.world);
  const int64_t player = session.player.id;
  if (!now.takesSignUps() || now.cheers.contains(player)) return session.refuse();
  // The entry with 0 cheers is the sign-up itself.
  changeTournament(session.world).cheers[player] = 0;
  session.send(ownTournament(session.world, player));
  countDailyAction(session, DailyAction::JoinTournament);
});

const AnswersAsk cheer(Ask::CheerTournament, [](Session& session, const msg::IntReqMsg& ask) {
  const Tournament& now = tournament(session.world);
  const auto own = now.cheers.find(session.player.id);
  constexpr Cheers CHEERS = TOURNAMENT_CHEERS;
  // Number 0 of the request chooses the means: 0 pays in gold, anything else in coins.
  const Purse price = numberOf(ask, 0) ? Purse{.coin = CHEERS.coins} : Purse{.gold = CHEERS.gold};
  // The order matters: own is read only after it is known to exist, and pay comes last, so that a
  // cheer refused for another reason costs nothing.
  if (!now.takesSignUps() || own == now.cheers.end() || own->second >= CHEERS.most || !pay(session, price))
    return session.refuse();
  ++changeTournament(session.world).cheers[session.player.id];
  session.send(ownTournament(session.world, session.player.id));
});

msg::TournamentOrder told(const World& world, const Player& player) {
  msg::TournamentOrder one;
  one.set_userid(player.id);
  one.set_name(player.name);
  one.set_sex(player.sex);
  one.set_level(player.level);
  one.set_combatpower(world.power(player));
  return one;
}

msg::TournamentRank told(const World& world, const Contestant& one) {
  constexpr int SAME = 0, RISEN = 1, FALLEN = 2;
  msg::TournamentRank rank;
  rank.set_userid(one.player);
  rank.set_rank(one.place);
  // The name is read without a check, so everybody in a group has to be known to the world.
  rank.set_name(world.known(one.player)->name);
  rank.set_win(one.wins);
  rank.set_lose(one.losses);
  rank.set_winstreak(one.longest);
  const bool isFirst = !one.before;
  // A lower number is better: from 5 to 3 has risen. Without a place from a round ago the status
  // is SAME.
  rank.set_status(isFirst || one.place == one.before ? SAME : one.place < one.before ? RISEN : FALLEN);
  return rank;
}

}  // namespace

msg::MyTournamentResMsg ownTournament(const World& world, int64_t player) {
  constexpr int NOT_SIGNED_UP = 1, SIGNED_UP = 2;
  const Tournament& now = tournament(world);
  const auto cheers = now.cheers.find(player);
  msg::MyTournamentResMsg own;
  own.set_round(now.round);
  own.set_isjoin(cheers == now.cheers.end() ? NOT_SIGNED_UP : SIGNED_UP);
  // The division by 100.0 keeps the fraction: 7 cheers are told as 0.07.
  own.set_hearten(cheers == now.cheers.end() ? 0 : cheers->second / 100.0);  // half of what it brings
  if (const Contestants* group = now.groupOf(player); group && now.round)
    *own.mutable_myrank() = told(world, *std::ranges::find(*group, player, &Contestant::player));
  return own;
}

msg::TournamentOrderResMsg pairingOf(const World& world, const Contestants& group) {
  const Tournament& now = tournament(world);
  msg::TournamentOrderResMsg pairing;
  // Before anything is fought the round is 0, and the pairs of round 1 are shown. Later it is the
  // round fought last, while the time counts down to the one after it.
  pairing.set_round(std::max(now.round, 1));
  pairing.set_nexttime(std::max<int64_t>(now.nextRound() - wallClock(), 0));
  for (const auto& [one, other] : pairsOf(group, pairing.round())) {
    *pairing.add_lista() = told(world, *world.known(group[one].player));
    *pairing.add_listb() = told(world, *world.known(group[other].player));
  }
  return pairing;
}

msg::TournamentRankResMsg standingsOf(const World& world, const Contestants& group) {
  // Sorts a copy, because pairsOf names contestants by their positions in the group.
  Contestants byPlace = group;
  std::ranges::sort(byPlace, {}, &Contestant::place);
  msg::TournamentRankResMsg standings;
  standings.set_round(tournament(world).round);
  for (const Contestant& one : byPlace) *standings.add_list() = told(world, one);
  return standings;
}

msg::TournamentAwardResMsg resultOf(const Contestant& one) {
  const std::vector<Prize> prizes = prizesOf(one);
  msg::TournamentAwardResMsg result;
  result.set_rank(one.place);
  result.set_win(one.wins);
  result.set_lose(one.losses);
  result.set_winstreak(one.longest);
  result.set_finals(one.ended);
  // Relies on prizesOf giving four prizes in a fixed order.
  result.set_award1(prizes[0].text());
  result.set_award2(prizes[1].text());
  result.set_award3(prizes[2].text());
  result.set_award4(prizes[3].text());
  // The fields above also tell prizes of 0, the joined text leaves them out. Place 10 with 3 wins,
  // a longest streak of 2 and none ended gives 85声望，3000钱币，10战魂, while award4 is still 0强化石.
  for (const Prize& prize : prizes)
    if (prize.amount) result.mutable_award()->append(result.award().empty() ? "" : "，").append(prize.text());
  return result;
}
