/*
 * Runs the league battle over the evening and shows it to the players. The whole battle is decided
 * in the first step, but the number in told holds it back: each further step raises it by one,
 * hands out what that round brings and tells those who are here. Whatever players ask for is read
 * from the same record through pairingsOf, which stops at told, so that no later result gets out
 * early. Signing up and cheering change the player alone; the next battle picks that up. A second
 * happening calls the leagues shortly before it begins.
 */
#include "server/league/LeagueBattle.h"

#include <algorithm>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Cheers.h"
#include "proto/league.pb.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Rewards.h"
#include "server/Shared.h"
#include "server/Welcome.h"
#include "server/league/League.h"
#include "server/social/Letters.h"

using namespace Hours;

KEPT(LeagueDuel::Side, player, before, after)
KEPT(LeagueDuel, first, second, winner, wins, report)
KEPT(LeaguePairing, round, first, second, winner, duels)
KEPT(LeagueHost, league, fighters)
KEPT(LeagueEvening, began, hosts, pairings, rounds, told, called)

namespace {

const Shared<LeagueEvening> evenings("league-battle");

int64_t nextRound(const LeagueEvening& evening) {  // 0: it is over
  constexpr int64_t BETWEEN = 120'000;
  // Round one is due at began itself, since told is still 0 then. With three rounds they come at
  // 0, 2 and 4 minutes, and after the third the answer is 0.
  return evening.told < evening.rounds ? evening.began + evening.told * BETWEEN : 0;
}

// Those that a league has been told of, one for each round.
std::vector<const LeaguePairing*> pairingsOf(const LeagueEvening& evening, int league) {
  std::vector<const LeaguePairing*> pairings;
  // A bye has 0 as its second league, so without this line a player in no league would be shown
  // every bye.
  if (!league) return pairings;
  for (const LeaguePairing& pairing : evening.pairings)
    if (pairing.round <= evening.told && (pairing.first == league || pairing.second == league))
      pairings.push_back(&pairing);
  return pairings;
}

const std::vector<int64_t>& fightersOf(const LeagueEvening& evening, int league) {
  // A reference is returned, so the empty list has to outlive the call.
  static const std::vector<int64_t> nobody;
  const auto host = evening.hosts.find(league);
  return host == evening.hosts.end() ? nobody : host->second.fighters;
}

std::vector<int64_t> beatenBy(int64_t fighter, const std::vector<const LeaguePairing*>& pairings) {
  std::vector<int64_t> beaten;
  // Follows the order of the rounds and of the duels in them, which is also the order of the names
  // in the letter.
  for (const LeaguePairing* pairing : pairings)
    for (const LeagueDuel& duel : pairing->duels)
      if (duel.winner == fighter)
        beaten.push_back(duel.first.player == fighter ? duel.second.player : duel.first.player);
  return beaten;
}

// ---- What members are told

msg::LeagueRes sideOf(const LeagueEvening& evening, const LeaguePairing& pairing, int league) {
  msg::LeagueRes side;
  side.set_leagueid(league);
  // The name comes from the evening's own record, so it can still be shown if the league has been
  // renamed or has ended since.
  side.set_name(evening.hosts.at(league).league);
  side.set_isout(pairing.winner != league);
  return side;
}

msg::LeagueDetailRes told(const World& world, const LeagueDuel& duel) {
  // Both must be known players; LeagueEvening::leaveOutUnknown takes out duels for which that is
  // no longer so.
  const Player &first = *world.known(duel.first.player), &second = *world.known(duel.second.player);
  msg::LeagueDetailRes told;
  told.set_namea(first.name);
  told.set_nameb(second.name);
  told.set_winner(duel.winner == first.id ? first.name : second.name);
  told.set_wintimes(duel.wins);
  told.set_hpinita(duel.first.before);
  told.set_hpa(duel.first.after);
  told.set_hpinitb(duel.second.before);
  told.set_hpb(duel.second.after);
  told.set_sexa(first.sex);
  told.set_sexb(second.sex);
  told.set_reportid(duel.report);
  return told;
}

// His own duels come first, since the screen shows only a few. Of earlier rounds he needs no others.
msg::LeagueRoundRes told(const World& world, const LeagueEvening& evening, const LeaguePairing& pairing,
                         int64_t member) {
  msg::LeagueRoundRes round;
  round.set_action(pairing.second ? LeagueRound::Fought : LeagueRound::Bye);
  round.set_round(pairing.round);
  *round.mutable_leaguea() = sideOf(evening, pairing, pairing.first);
  if (pairing.second) *round.mutable_leagueb() = sideOf(evening, pairing, pairing.second);
  const auto isOwn = [member](const LeagueDuel& duel) {
    return duel.first.player == member || duel.second.player == member;
  };
  for (const LeagueDuel& duel : pairing.duels)
    if (isOwn(duel)) *round.add_details() = told(world, duel);
  // Once round 3 is told, round 2 carries just the member's own duels, while round 3 goes on to
  // list the others as well.
  if (pairing.round < evening.told) return round;
  for (const LeagueDuel& duel : pairing.duels)
    if (!isOwn(duel)) *round.add_details() = told(world, duel);
  return round;
}

// Until the next sign-up begins everybody can see how his league has fared.
bool isFoughtTonight(const LeagueEvening& evening) {
  // Before the first battle began is 0, and the sign-up after that is long past, so the answer is
  // no.
  return wallClock() < nextOf(LEAGUE_SIGN_UP, evening.began);
}
int leagueOnField(const Session& session) {  // 0: there is nothing to see
  return isFoughtTonight(evenings.of(session.world)) ? session.player.allegiance.league : 0;
}

// So long whoever has fought counts as signed up, and nobody else.
void tellState(Session& session) {
  const Player& player = session.player;
  const LeagueEvening& evening = evenings.of(session.world);
  // The battle has wiped all sign-ups when it began, so until the next sign-up opens the line-up
  // of the evening has to answer instead.
  const bool isReady = isFoughtTonight(evening)
                           ? std::ranges::count(fightersOf(evening, player.allegiance.league), player.id)
                           : player.leagueSignUp.isDone;
  msg::leagueBattleStateResMsg state;
  state.set_action(isReady ? LeagueBattleState::SignedUp : LeagueBattleState::NotSignedUp);
  state.set_hearten(player.leagueSignUp.cheers);
  session.send(state);
}

void tellRounds(Session& session, int from) {
  const LeagueEvening& evening = evenings.of(session.world);
  // 0 once the next sign-up has begun. No pairing is found then, and an empty message goes out.
  const int league = leagueOnField(session);
  msg::LeagueBattleResMsg rounds;
  for (const LeaguePairing* pairing : pairingsOf(evening, league)) {
    if (pairing->round >= from)
      *rounds.add_result() = told(session.world, evening, *pairing, session.player.id);
    // Set for each pairing, also for those before from, so the latest one decides. A league that
    // has lost gets 0, because no further round awaits it.
    rounds.set_nexttime(pairing->winner == league ? nextRound(evening) : 0);
  }
  session.send(rounds);
}

void tellKills(Session& session) {
  const LeagueEvening& evening = evenings.of(session.world);
  const int league = leagueOnField(session);
  std::vector<msg::LeaguePlayerRes> fighters;
  for (const int64_t id : fightersOf(evening, league))
    if (const size_t kills = beatenBy(id, pairingsOf(evening, league)).size()) {
      msg::LeaguePlayerRes& fighter = fighters.emplace_back();
      fighter.set_userid(id);
      fighter.set_name(session.world.known(id)->name);
      fighter.set_wintimes(static_cast<int>(kills));
    }
  // The highest number first. Equals keep the order of the line-up, the weakest first.
  std::ranges::stable_sort(fighters, std::greater(), &msg::LeaguePlayerRes::wintimes);
  msg::LeagueBattleRankResMsg ranking;
  ranking.mutable_ranklist()->Add(fighters.begin(), fighters.end());
  session.send(ranking);
}

// ---- Signing up and cheering

bool canSignUp() { return lastOf(LEAGUE_SIGN_UP, wallClock()) > lastOf(LEAGUE_SIGN_UP_END, wallClock()); }

const AnswersAsk look(Ask::LeagueBattle, [](Session& session, const msg::IntReqMsg&) {
  if (!leagueOf(session.world, session.player)) return session.refuse();
  // Rounds and kills can both be empty here, but the state is told in any case.
  tellRounds(session, 1);
  tellKills(session);
  tellState(session);
});

const AnswersAsk signUp(Ask::JoinLeagueBattle, [](Session& session, const msg::IntReqMsg&) {
  LeagueSignUp& signUp = session.player.leagueSignUp;
  // canSignUp compares the latest opening with the latest closing. If sign-up ran from 10 to 19,
  // at 12 the last closing would be yesterday's and the answer yes; at 20 it would be today's,
  // later than the opening, and the answer no.
  if (!leagueOf(session.world, session.player) || signUp.isDone || !canSignUp()) return session.refuse();
  signUp.isDone = true;
  tellState(session);
});

const AnswersAsk cheer(Ask::CheerLeagueBattle, [](Session& session, const msg::IntReqMsg& ask) {
  constexpr int FOR_COINS = 1;
  const bool isForCoins = numberOf(ask, 0) == FOR_COINS;
  constexpr Cheers CHEERS = LEAGUE_CHEERS;
  const Purse price = isForCoins ? Purse{.coin = CHEERS.coins} : Purse{.gold = CHEERS.gold};
  LeagueSignUp& signUp = session.player.leagueSignUp;
  // Both ways of paying raise the same counter but have limits of their own, so a cheer can be
  // refused for coins and still be had for gold. pay stands last, so that nothing is taken from
  // somebody who is refused for another reason.
  if (!signUp.isDone || signUp.cheers >= (isForCoins ? CHEERS.mostForCoins : CHEERS.most) ||
      !pay(session, price))
    return session.refuse();
  ++signUp.cheers;
  tellState(session);
});

// ---- The evening

std::string reportTo(int64_t fighter, const World& world, const LeagueEvening& evening, int league) {
  const std::vector<const LeaguePairing*> pairings = pairingsOf(evening, league);
  // There has to be a pairing. reward is called for leagues of the round just told, so at least
  // that one is found.
  const LeaguePairing& last = *pairings.back();
  std::string report = evening.hosts.at(league).league;
  // A league is written to when it has lost or when the evening is over. Having won its last
  // pairing therefore means that it has won the whole battle; otherwise the letter names the round
  // in which it fell.
  report += last.winner == league ? "力克群雄，夺得了同盟战的魁首！"
                                  : "在同盟战的第" + std::to_string(last.round) + "轮败退。";
  std::string names;
  for (const int64_t beaten : beatenBy(fighter, pairings))
    names += (names.empty() ? "" : "、") + world.known(beaten)->name;
  report += names.empty() ? "您这次没有斩获，来日再战！" : "您先后击败了" + names + "。";
  return report + "奖励随信附上，请查收。";
}

// For whoever had signed up, as soon as his league can go no further.
void reward(World& world, const LeagueEvening& evening, int league) {
  constexpr int COINS = 10'000, SOULS = 20, FOR_ROUND = 100, FOR_DUEL = 50;
  const std::vector<const LeaguePairing*> pairings = pairingsOf(evening, league);
  // Counts pairings whose second league is not 0, so a bye earns nothing.
  const auto rounds = static_cast<int>(std::ranges::count_if(pairings, &LeaguePairing::second));
  for (const int64_t id : fightersOf(evening, league)) {
    Session& fighter = world.session(id);
    const auto duels = static_cast<int>(beatenBy(id, pairings).size());
    // Contribution goes to whoever is still in the league he fought for. The letter below comes
    // even if he has left. Two rounds fought and three duels won make 2 * 100 + 3 * 50 = 350
    // contribution, 20,000 coins and 60 souls.
    if (fighter.player.allegiance.league == league)
      contribute(fighter.player, rounds * FOR_ROUND + duels * FOR_DUEL);
    // Lords have their contribution by now, but get no letter.
    if (fighter.player.isLord) continue;
    Mail letter{.title = "同盟战战报", .content = reportTo(id, world, evening, league)};
    letter.attachment[AwardKind::Coin] = rounds * COINS;
    if (duels) letter.attachment[AwardKind::BattleSoul] = duels * SOULS;
    writeLetter(fighter, std::move(letter));
  }
}

// Among equals nobody beats so many one after the other.
void praise(World& world, const std::vector<LeagueDuel>& duels) {
  constexpr int MANY = 3;
  for (size_t i = 0; i < duels.size(); ++i) {
    // Only the end of a run is announced, where wins is highest. With winners A, A, A, B the
    // numbers are 1, 2, 3, 1, and A is praised once, for 3. Runs don't reach beyond a pairing,
    // since each is looked at on its own.
    const bool isLast = i + 1 == duels.size() || duels[i + 1].winner != duels[i].winner;
    if (isLast && duels[i].wins >= MANY)
      announce(world, ChatText::LeagueBattleKills,
               {*world.known(duels[i].winner), Piece::number(duels[i].wins)});
  }
}

void endRound(World& world, const LeagueEvening& evening, const LeaguePairing& pairing) {
  constexpr int EXP = 200;
  std::map<int, League>& all = changeLeagues(world).all;
  // A bye gives no experience, and a league that has ended since the battle was fought is passed
  // over.
  if (const auto winner = all.find(pairing.winner); pairing.second && winner != all.end())
    gainExperience(world, winner->second, EXP);
  for (const int league : {pairing.first, pairing.second})
    if (league && (league != pairing.winner || !nextRound(evening))) reward(world, evening, league);
  praise(world, pairing.duels);
}

void tellLatest(Session& member) {
  const LeagueEvening& evening = evenings.of(member.world);
  const auto pairings = pairingsOf(evening, member.player.allegiance.league);
  // The league was out before this round, or didn't fight at all, so there is nothing new for this
  // member.
  if (pairings.empty() || pairings.back()->round < evening.told) return;
  // Sends just the round that has been added; the earlier ones were told in their turn.
  tellRounds(member, evening.told);
  tellKills(member);
  tellLeague(member);
  confirm(member, LeagueAction::Open);  // so that what it has gained is seen
}

const Happening rounds(
    "leagues fight",
    [](const World& world) {
      const LeagueEvening& evening = evenings.of(world);
      const int64_t next = nextRound(evening);
      // Without a battle on record it searches from a day ago and so finds the latest battle hour,
      // which has already passed, instead of the coming one.
      return next ? next : nextOf(LEAGUE_BATTLE, evening.began ? evening.began : wallClock() - DAY);
    },
    [](World& world) {
      LeagueEvening& evening = evenings.change(world);
      // True for the first step of an evening, when the last one has been told to its end. The
      // later steps only go on with what was decided here.
      if (!nextRound(evening)) {
        evening = fightLeagueBattle(world);
        // The hour of the battle and not the present moment, so a late start doesn't shift the
        // rounds: five minutes late, the first three are due already. It is set even if nobody
        // could fight, or the same hour would be found again.
        evening.began = lastOf(LEAGUE_BATTLE, wallClock());
      }
      if (!nextRound(evening)) return;  // there was nobody to fight against
      // Has to come before endRound, since pairings count for rewards only up to told. Members are
      // told after all pairings have ended, so that they see the contribution and experience just
      // gained.
      ++evening.told;
      for (const LeaguePairing& pairing : evening.pairings)
        if (pairing.round == evening.told) endRound(world, evening, pairing);
      for (Session* each : world.everybodyHere()) tellLatest(*each);
    });

constexpr int CALLED_BEFORE = 10;  // minutes

const Happening call(
    "leagues are called to battle",
    [](const World& world) {
      constexpr std::array<Hour, 1> CALL = {LEAGUE_BATTLE[0] - Hour(CALLED_BEFORE)};
      const LeagueEvening& evening = evenings.of(world);
      // Until the battle begins, called keeps the same call from being made again. The new evening
      // starts with called at 0, and from then on began takes over, so the next call falls on the
      // following day.
      return nextOf(CALL, std::max(evening.began, evening.called));
    },
    [](World& world) {
      evenings.change(world).called = wallClock();
      for (const auto& [number, league] : leagues(world).all)
        announce(world, league, ChatText::LeagueBattleNear, {Piece::number(CALLED_BEFORE)});
    });

}  // namespace
