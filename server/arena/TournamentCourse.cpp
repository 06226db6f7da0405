/*
 * Drives the tournament through its stages: sign-up, last call, rounds, over, and sign-up again.
 * nextStep derives from the kept state what comes next and when, and the happening takes that
 * step, which changes the state and so leads to the following one. In a round each group fights
 * its pairs, is placed anew, and its viewers are told. At the end prizes go out by letter and the
 * winner of each group is announced.
 */
#include <algorithm>
#include <tuple>

#include "engine/platform/Time.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/Cheers.h"
#include "server/Announce.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Shared.h"
#include "server/arena/Tournament.h"
#include "server/battle/Armies.h"
#include "server/social/Letters.h"

KEPT(Contestant, player, wins, losses, streak, longest, ended, place, before)
KEPT(Tournament, begins, stage, cheers, groups, round)

namespace {

const Shared<Tournament> shared("tournament");

constexpr int64_t LAST_CALL = 10 * MINUTE;  // before the sign-up ends

// ---- A bout

// Nobody leaves it undecided: then whoever has kept more of his soldiers wins.
bool isWon(const Outcome& outcome) {
  const auto& course = outcome.course;
  const auto count = [](const auto& heroes) {
    double soldiers = 0;
    for (const msg::Hero& hero : heroes) soldiers += hero.hp();
    return soldiers;
  };
  // Side 1 is the army that was handed to fight first.
  if (outcome.winner) return outcome.winner == 1;
  // Shares are compared, not numbers: 30 left of 100 beats 50 left of 200. With equal shares the
  // second side wins.
  return count(course.mhre()) / count(course.mh()) > count(course.ehre()) / count(course.eh());
}

void count(Contestant& winner, Contestant& loser) {
  constexpr int STREAK = 3;
  ++winner.wins;
  ++loser.losses;
  // The streak is raised before it is compared, so that this win counts in the longest one.
  winner.longest = std::max(winner.longest, ++winner.streak);
  // The loser's streak starts again at 0 in either case, but the winner is credited only if it had
  // reached 3.
  if (std::exchange(loser.streak, 0) >= STREAK) ++winner.ended;
}

void place(Contestants& group) {
  // Pointers are sorted and the group itself keeps its order, since pairsOf refers to positions in
  // it. Wins decide, then the longest streak, then the streaks ended; remaining ties go by
  // position.
  std::vector<Contestant*> best;
  for (Contestant& each : group) best.push_back(&each);
  std::ranges::stable_sort(best, std::greater(), [](const Contestant* each) {
    return std::tuple(each->wins, each->longest, each->ended);
  });
  for (size_t i = 0; i < best.size(); ++i)
    best[i]->before = std::exchange(best[i]->place, static_cast<int>(i) + 1);
}

Army armyIn(const Tournament& now, const Player& player) {
  Army army = armyOf(player);
  if (const auto cheers = now.cheers.find(player.id); cheers != now.cheers.end())
    army.vigour += HARM_BY_CHEER * cheers->second / 100.0;
  return army;
}

void fightOut(World& world, const Tournament& now, Contestants& group) {
  std::map<int64_t, msg::BattleResMsg> bouts;  // of players
  for (const auto& [one, other] : pairsOf(group, now.round)) {
    const Player &first = *world.known(group[one].player), &second = *world.known(group[other].player);
    const Outcome outcome = fight(BattleType::Tournament, armyIn(now, first), armyIn(now, second), dice()());
    isWon(outcome) ? count(group[one], group[other]) : count(group[other], group[one]);
    for (const Player* player : {&first, &second}) {
      // Lords are not shown their bouts, so none are collected for them.
      if (player->isLord) continue;
      bouts[player->id].set_type(BattleType::Tournament);
      *bouts[player->id].add_list() = outcome.course;
    }
  }
  // Comes before the messages, which tell the new places, and before the early return, so that the
  // places are right even if nobody is watching.
  place(group);

  const std::vector<Session*> viewers = world.everybodyIn(Session::Room::Tournament);
  if (viewers.empty()) return;
  const msg::TournamentOrderResMsg pairing = pairingOf(world, group);
  const msg::TournamentRankResMsg standings = standingsOf(world, group);
  for (Session* viewer : viewers) {
    const auto own = std::ranges::find(group, viewer->player.id, &Contestant::player);
    // Viewers from other groups get theirs when their own group is fought out.
    if (own == group.end()) continue;
    viewer->send(pairing);
    if (const auto bout = bouts.find(own->player); bout != bouts.end()) viewer->send(bout->second);
    viewer->send(standings);
    viewer->send(ownTournament(world, own->player));
    if (now.round == TOURNAMENT_ROUNDS) viewer->send(resultOf(*own));
  }
}

// ---- What happens, one after the other

void open(World& world) {
  // Replaces the whole tournament: cheers, groups and round of the last one are gone from here on,
  // and with them its standings.
  changeTournament(world) = {.begins = Hours::nextOf(Hours::TOURNAMENT, wallClock()),
                             .stage = TournamentStage::SignUp};
  for (Session* viewer : world.everybodyIn(Session::Room::Tournament))
    viewer->send(ownTournament(world, viewer->player.id));
}

void callLast(World& world) {
  changeTournament(world).stage = TournamentStage::LastCall;
  announce(world, ChatText::TournamentNear, {Piece::number(LAST_CALL / MINUTE)});
}

void begin(World& world) {
  Tournament& now = changeTournament(world);
  now.groups = drawGroups(world, now);
  // If no groups were drawn it is over at once, and nextStep goes on to the next sign-up.
  now.stage = now.groups.empty() ? TournamentStage::Over : TournamentStage::Rounds;
  for (Session* viewer : world.everybodyIn(Session::Room::Tournament)) {
    viewer->send(pairingOf(world, {}));
    if (const Contestants* group = now.groupOf(viewer->player.id)) viewer->send(pairingOf(world, *group));
  }
}

void fightRound(World& world) {
  Tournament& now = changeTournament(world);
  // Raised first, for the pairs, the standings and the check for the last round all read it.
  ++now.round;
  for (Contestants& group : now.groups) fightOut(world, now, group);
}

Mail letterFor(const Contestant& one) {
  Mail letter{.title = "比武大会",
              .content = "主公在本届比武大会中" + std::to_string(one.wins) + "胜" +
                         std::to_string(one.losses) + "负，名列第" + std::to_string(one.place) +
                         "位。奖励随信奉上，请主公笑纳！"};
  for (const Prize& prize : prizesOf(one))
    if (prize.amount) letter.attachment[prize.kind] = prize.amount;
  return letter;
}

// Not before everybody has seen his last bout.
void end(World& world) {
  Tournament& now = changeTournament(world);
  now.stage = TournamentStage::Over;
  for (const Contestants& group : now.groups) {
    for (const Contestant& each : group)
      if (now.cheers.contains(each.player)) writeLetter(world.session(each.player), letterFor(each));
    // Somebody must have place 1. place numbers a group from 1 without gaps, and leaveOutUnknown
    // drops groups that have become empty.
    const auto winner = std::ranges::find(group, 1, &Contestant::place);
    announce(world, ChatText::WonTournament, {*world.known(winner->player)});
  }
}

struct Step {
  int64_t time;
  void (*take)(World&);
};

// Times come from begins and round, not from when the last step was really taken, so a late step
// does not shift the later ones. Round 1 is due 50 s after begins, round 25 after 1250 s, and the
// end after 1300 s.
Step nextStep(const World& world) {
  const Tournament& now = tournament(world);
  switch (now.stage) {
    case TournamentStage::SignUp:
      return {now.begins - LAST_CALL, callLast};
    case TournamentStage::LastCall:
      return {now.begins, begin};
    case TournamentStage::Rounds:
      return {now.nextRound(), now.round < TOURNAMENT_ROUNDS ? fightRound : end};
  }
  // Looks for a sign-up from the start of the last tournament on, whereas open sets the new start
  // by the present clock.
  return {Hours::nextOf(Hours::TOURNAMENT_SIGN_UP, now.begins), open};
}

// nextStep is asked once for the time and again for the deed, so it must depend on the kept state
// alone. Each step has to change that state, or the same one would be due again.
const Happening course(
    "the tournament goes on", [](const World& world) { return nextStep(world).time; },
    [](World& world) { nextStep(world).take(world); });

}  // namespace

const Tournament& tournament(const World& world) { return shared.of(world); }
Tournament& changeTournament(World& world) { return shared.change(world); }

// The pointer leads into the kept groups and holds only until they are changed.
const Contestants* Tournament::groupOf(int64_t player) const {
  for (const Contestants& group : groups)
    if (std::ranges::count(group, player, &Contestant::player)) return &group;
  return nullptr;
}

void Tournament::leaveOutUnknown(const World& world) {
  std::erase_if(cheers, [&](const auto& each) { return !world.known(each.first); });
  // Whoever remains is placed again, which closes the gaps in the ranks; groups left with nobody
  // are removed afterwards.
  for (Contestants& group : groups)
    if (std::erase_if(group, [&](const Contestant& one) { return !world.known(one.player); })) place(group);
  std::erase_if(groups, [](const Contestants& group) { return group.empty(); });
}

// resultOf reads these by index, so the order and the number of prizes must stay as they are.
// Prestige falls by 5 a place, from 130 for the first to 5 for the 26th.
std::vector<Prize> prizesOf(const Contestant& one) {
  return {{AwardKind::Prestige, 5 * (TOURNAMENT_GROUP + 1 - one.place), "声望"},
          {AwardKind::Coin, 1000 * one.wins, "钱币"},
          {AwardKind::BattleSoul, 5 * one.longest, "战魂"},
          {AwardKind::StrengthenStone, 5 * one.ended, "强化石"}};
}
