/*
 * Carries the world's tournament from sign-up through its rounds to the prizes. nextStep reads the
 * stage and the round and names the next action with its time, and the happening at the end of the
 * namespace runs it. Groups are drawn once at the start; then each round fights the bouts, updates
 * the places and informs whoever watches from the tournament room. The state is one shared
 * Tournament, read through tournament() and altered through changeTournament(). Its cheers also
 * serve as the list of those who have signed up.
 */
#include <algorithm>
#include <span>
#include <tuple>

#include "engine/platform/Time.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "server/Announce.h"
#include "server/Armies.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Letters.h"
#include "server/Shared.h"
#include "server/Tournament.h"

KEPT(Contestant, player, wins, losses, streak, longest, ended, place, before)
KEPT(Tournament, opened, stage, cheers, groups, round)

namespace {

const Shared<Tournament> shared("tournament");

constexpr int64_t MINUTE = 60'000, LAST_CALL = 10 * MINUTE;  // before the sign-up ends

// ---- Who fights in a group

using Rated = std::pair<int, int64_t>;  // less than whoever is weaker

constexpr int STRONGER = 8;  // lords, where one player meets 25 of them

// Lords of their strength join these players. One may fight in several groups.
Contestants groupOf(std::span<const Rated> players, std::span<const Rated> lords) {
  // The player in the middle sets the level. With 100 lords, 25 free seats and 40 lords stronger
  // than he is, first is min(32, 75) = 32, so lords 32 to 56 join. With 95 stronger ones it is
  // held at 75, and the seats can still be filled.
  const auto stronger = std::ranges::lower_bound(lords, players[players.size() / 2]) - lords.begin();
  const size_t free = std::min(lords.size(), TOURNAMENT_GROUP - players.size());
  const size_t first = std::min<size_t>(std::max<long>(stronger - STRONGER, 0), lords.size() - free);
  Contestants group;
  for (const auto& side : {players, lords.subspan(first, free)})
    for (const auto& [power, id] : side) group.push_back({.player = id});
  // The order decides who meets whom in pairsOf, and who stands ahead in a complete tie.
  std::ranges::shuffle(group, dice());
  return group;
}

std::vector<Contestants> groupsOf(const World& world, const std::map<int64_t, int>& signedUp) {
  if (signedUp.empty()) return {};
  // Power goes in negated, so an ascending sort puts the strongest first, and equal powers are
  // ordered by id. A lord counts as a lord even if his id is among those signed up.
  std::vector<Rated> players, lords;
  for (const Player* each : world.everybody())
    if (each->isLord || signedUp.contains(each->id))
      (each->isLord ? lords : players).emplace_back(-powerOf(armyOf(*each)), each->id);
  std::ranges::sort(players);
  std::ranges::sort(lords);
  const auto lordsBetween = [&](const Rated& one, const Rated& other) {
    return std::ranges::lower_bound(lords, other) - std::ranges::lower_bound(lords, one);
  };
  std::vector<Contestants> groups;
  for (std::span<const Rated> left = players; !left.empty();) {
    // Starting at 1 makes every pass take somebody, so the loop ends. The others are measured
    // against the first and strongest of the group and not against their neighbour, which keeps a
    // long chain of small gaps from joining the strong to the weak.
    size_t together = 1;
    while (together < std::min<size_t>(left.size(), TOURNAMENT_GROUP) &&
           lordsBetween(left[0], left[together]) <= STRONGER)
      ++together;
    groups.push_back(groupOf(left.first(together), lords));
    left = left.subspan(together);
  }
  return groups;
}

// ---- A bout

// Nobody leaves it undecided: then whoever has kept more of his soldiers wins.
bool isWon(const Outcome& outcome) {
  const auto& course = outcome.course;
  const auto count = [](const auto& heroes) {
    double soldiers = 0;
    for (const msg::Hero& hero : heroes) soldiers += hero.hp();
    return soldiers;
  };
  // Without a winner the kept shares decide, not the numbers: 0.3 beats 0.25 even if the second
  // side has more soldiers left. Equal shares go to the second side.
  if (outcome.winner) return outcome.winner == 1;
  return count(course.mhre()) / count(course.mh()) > count(course.ehre()) / count(course.eh());
}

void count(Contestant& winner, Contestant& loser) {
  constexpr int STREAK = 3;
  ++winner.wins;
  ++loser.losses;
  winner.longest = std::max(winner.longest, ++winner.streak);
  // The loser's streak falls to 0 in any case, but the winner is credited with ending it from
  // three wins on.
  if (std::exchange(loser.streak, 0) >= STREAK) ++winner.ended;
}

void place(Contestants& group) {
  // Pointers are sorted instead of the group itself, because pairsOf names contestants by their
  // index and later rounds rely on that order.
  std::vector<Contestant*> best;
  for (Contestant& each : group) best.push_back(&each);
  std::ranges::stable_sort(best, std::greater(), [](const Contestant* each) {
    return std::tuple(each->wins, each->longest, each->ended);
  });
  // The old place moves to before as the new one, counted from 1, is written.
  for (int place = 0; Contestant * each : best) each->before = std::exchange(each->place, ++place);
}

Army armyIn(const Tournament& now, const Player& player) {
  constexpr double BY_CHEER = 0.02;
  Army army = armyOf(player);
  // Each cheer adds 0.02 to the vigour, so three add 0.06. Lords without an entry fight with their
  // plain army.
  if (const auto cheers = now.cheers.find(player.id); cheers != now.cheers.end())
    army.vigour += BY_CHEER * cheers->second;
  return army;
}

void fightOut(World& world, const Tournament& now, Contestants& group) {
  // Courses are collected for players and not for lords, under the player's id, so each can be
  // sent his own.
  std::map<int64_t, msg::BattleResMsg> bouts;  // of players
  for (const auto& [one, other] : pairsOf(group, now.round)) {
    const Player &first = *world.known(group[one].player), &second = *world.known(group[other].player);
    const Outcome outcome = fight(BattleType::Tournament, armyIn(now, first), armyIn(now, second), dice()());
    isWon(outcome) ? count(group[one], group[other]) : count(group[other], group[one]);
    for (const Player* player : {&first, &second}) {
      if (player->isLord) continue;
      bouts[player->id].set_type(BattleType::Tournament);
      *bouts[player->id].add_list() = outcome.course;
    }
  }
  // Places have to be settled before the messages below are built from the group.
  place(group);

  const msg::TournamentOrderResMsg pairing = pairingOf(world, group);
  const msg::TournamentRankResMsg standings = standingsOf(world, group);
  for (Session* viewer : world.everybodyIn(Session::Room::Tournament)) {
    const auto own = std::ranges::find(group, viewer->player.id, &Contestant::player);
    if (own == group.end()) continue;
    viewer->send(pairing);
    // In a group that isn't full a contestant may have no rival this round, and then there is no
    // bout to send.
    if (const auto bout = bouts.find(own->player); bout != bouts.end()) viewer->send(bout->second);
    viewer->send(standings);
    viewer->send(ownTournament(world, own->player));
    if (now.round == TOURNAMENT_ROUNDS) viewer->send(resultOf(*own));
  }
}

// ---- What happens, one after the other

void open(World& world) {
  // A fresh value drops the groups, cheers and round of the last tournament.
  changeTournament(world) = {.opened = Hours::lastOf(Hours::TOURNAMENT_SIGN_UP, wallClock()),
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
  now.groups = groupsOf(world, now.cheers);
  // Without groups the rounds are skipped, and the next step is the following sign-up.
  now.stage = now.groups.empty() ? TournamentStage::Over : TournamentStage::Rounds;
  for (Session* viewer : world.everybodyIn(Session::Room::Tournament)) {
    // Everybody in the room first gets an empty pairing; those who fight then get that of their
    // group.
    viewer->send(pairingOf(world, {}));
    if (const Contestants* group = now.groupOf(viewer->player.id)) viewer->send(pairingOf(world, *group));
  }
}

void fightRound(World& world) {
  Tournament& now = changeTournament(world);
  // The round rises before the fights, since pairsOf and the test for the last round use the new
  // number. It also moves nextRound() on, without which this step would stay due.
  ++now.round;
  for (Contestants& group : now.groups) fightOut(world, now, group);
}

void reward(Session& player, const Contestant& own) {
  Mail letter{.title = "比武大会",
              .content = "主公在本届比武大会中名列第" + std::to_string(own.place) + "，" +
                         std::to_string(own.wins) + "胜" + std::to_string(own.losses) + "负。奖励随信奉上："};
  letter.content += resultOf(own).award() + "。";
  // A prize of 0 is left out, so the letter doesn't carry an empty attachment.
  for (const Prize& prize : prizesOf(own))
    if (prize.amount) letter.attachment[prize.kind] = prize.amount;
  writeLetter(player, letter);
}

// Not before everybody has seen his last bout.
void end(World& world) {
  Tournament& now = changeTournament(world);
  now.stage = TournamentStage::Over;
  for (const Contestants& group : now.groups) {
    for (const Contestant& each : group)
      if (now.cheers.contains(each.player)) reward(world.session(each.player), each);
    // place() has given a 1 in each group by now, because end follows the rounds and groups aren't
    // empty.
    const auto winner = std::ranges::find(group, 1, &Contestant::place);
    announce(world, ChatText::WonTournament, {*world.known(winner->player)});
  }
}

struct Step {
  int64_t time;
  void (*take)(World&);
};

// The step follows from the stored state alone, so each action has to change the stage or the
// round, or it would be chosen again. After the last round one more interval passes before end.
Step nextStep(const World& world) {
  const Tournament& now = tournament(world);
  switch (now.stage) {
    case TournamentStage::SignUp:
      return {now.begins() - LAST_CALL, callLast};
    case TournamentStage::LastCall:
      return {now.begins(), begin};
    case TournamentStage::Rounds:
      return {now.nextRound(), now.round < TOURNAMENT_ROUNDS ? fightRound : end};
  }
  return {Hours::nextOf(Hours::TOURNAMENT_SIGN_UP, now.opened), open};
}

const Happening course(
    "the tournament goes on", [](const World& world) { return nextStep(world).time; },
    [](World& world) { nextStep(world).take(world); });

}  // namespace

const Tournament& tournament(const World& world) { return shared.of(world); }
Tournament& changeTournament(World& world) { return shared.change(world); }

int64_t Tournament::begins() const { return Hours::nextOf(Hours::TOURNAMENT, opened); }
// Round 0 gives one interval after the start, so the first bouts leave time to look at the
// pairings.
int64_t Tournament::nextRound() const { return begins() + (round + 1) * BETWEEN_ROUNDS; }

const Contestants* Tournament::groupOf(int64_t player) const {
  for (const Contestants& group : groups)
    if (std::ranges::count(group, player, &Contestant::player)) return &group;
  return nullptr;
}

// The last one stays where he is, and the others go around him.
std::vector<std::pair<size_t, size_t>> pairsOf(const Contestants& group, int round) {
  // A full group of 6 would have 5 going around: round 1 pairs 5 with 1, 2 with 0 and 3 with 4, so
  // each seat occurs once.
  constexpr size_t GO_AROUND = TOURNAMENT_GROUP - 1;
  std::vector<std::pair<size_t, size_t>> pairs = {{GO_AROUND, round % GO_AROUND}};
  // GO_AROUND is added before apart is taken away, which keeps the unsigned difference from
  // wrapping below zero.
  for (size_t apart = 1; apart <= GO_AROUND / 2; ++apart)
    pairs.emplace_back((round + apart) % GO_AROUND, (round + GO_AROUND - apart) % GO_AROUND);
  // Seats beyond the end of a smaller group don't exist, so their rivals rest this round.
  std::erase_if(pairs, [&](const auto& pair) { return std::max(pair.first, pair.second) >= group.size(); });
  return pairs;
}

// The last place of a full group still earns 5 prestige. Four wins, a longest streak of three and
// one ended streak bring 4000 coins, 15 battle souls and 5 stones.
std::vector<Prize> prizesOf(const Contestant& one) {
  return {{AwardKind::Prestige, 5 * (TOURNAMENT_GROUP + 1 - one.place), "声望"},
          {AwardKind::Coin, 1000 * one.wins, "钱币"},
          {AwardKind::BattleSoul, 5 * one.longest, "战魂"},
          {AwardKind::StrengthenStone, 5 * one.ended, "强化石"}};
}
