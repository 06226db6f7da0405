/*
 * Lets lords, the players marked isLord, live in leagues as others do. Once, as soon as one has
 * the level for it, founding deals them out to the leagues of a table; later, habits make them
 * give and water. For the rest each league carries its own due times: earliest finds the next of
 * them, and whereItIsTime acts on each league whose time has come, through answerFirst, beAsked or
 * come. Joining goes through the same apply, takeIn and turnDown as for other players.
 */
#include <algorithm>
#include <array>
#include <map>
#include <ranges>

#include "engine/platform/Time.h"
#include "game/league/LordLeagueInfo.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/league/League.h"

namespace {

// ---- They found leagues, as soon as there are lords. Prepared players may belong to one already.

bool isLordForIt(const Player* player) {
  constexpr int FIRST_LEVEL = 13;
  return player->isLord && player->level >= FIRST_LEVEL;
}

// Powers are negated so that the sort puts the strongest first, and the lower id on a tie: 900 for
// id 9 and 500 each for 7 and 3 give 9, 3, 7.
std::vector<int64_t> strongestOf(const World& world, const League& league) {
  constexpr size_t OFFICERS = 3;
  std::vector<std::pair<int, int64_t>> byPower;
  for (const int64_t id : membersOf(world, league)) byPower.emplace_back(-world.power(*world.known(id)), id);
  std::ranges::sort(byPower);
  std::vector<int64_t> strongest;
  for (size_t i = 0; i < std::min(OFFICERS, byPower.size()); ++i) strongest.push_back(byPower[i].second);
  return strongest;
}

// Every fifth stays free. The others are dealt out like cards, so that each league has all levels that it
// takes.
void deal(World& world) {
  constexpr int FREE = 5;
  std::vector<const Player*> lords = world.everybody();
  std::erase_if(lords, [](const Player* player) { return !isLordForIt(player); });
  std::ranges::stable_sort(lords, std::greater(), &Player::level);
  std::map<int, int> members;
  for (int i = 1; const Player* lord : lords) {
    // i counts each lord from 1, so of 12 the 5th and the 10th stay free.
    if (i++ % FREE == 0) continue;
    auto open = table<LordLeagueInfo>() | std::views::filter([&](const LordLeagueInfo& league) {
                  return lord->level >= league.condition;
                });
    // Ties go to the earlier one in the table. With league A open to all and B from level 20,
    // lords of level 30, 25 and 18 go to A, B and A.
    const auto smallest =
        std::ranges::min_element(open, {}, [&](const LordLeagueInfo& league) { return members[league.id]; });
    if (smallest == open.end()) continue;
    ++members[smallest->id];
    world.session(lord->id).player.allegiance.league = smallest->id;
  }
}

const Happening founding(
    "lords found leagues",
    [](const World& world) {
      // The time 0 is long past, so it happens at once; haveLords then keeps it from happening
      // again.
      const bool areWaiting =
          !leagues(world).haveLords && std::ranges::any_of(world.everybody(), isLordForIt);
      return areWaiting ? 0 : Happening::NEVER;
    },
    [](World& world) {
      Leagues& all = changeLeagues(world);
      all.haveLords = true;
      deal(world);
      for (const LordLeagueInfo& info : table<LordLeagueInfo>()) {
        League league{.number = info.id,
                      .name = info.name,
                      .notice = info.notice,
                      .introduction = info.introduce,
                      .banner = info.flag,
                      .level = info.level,
                      .needsLevel = info.condition,
                      .takesAnybody = info.autoJoin == 1,
                      .nextLord = wallClock()};
        league.officers = strongestOf(world, league);
        // A league to which nobody belongs is not founded; leaderOf below needs an officer.
        if (league.officers.empty()) continue;
        note(league, LeagueNews::Founded, leaderOf(world, league).name);
        all.all[info.id] = std::move(league);
      }
    });

// ---- They give to them

League* ownLeague(Session& lord) {
  const League* league = leagueOf(lord.world, lord.player);
  return league ? &changeLeagues(lord.world).all.at(league->number) : nullptr;
}

// Whatever their purses hold.
const Habit donation("league donation", {.times = 1}, [](Session& lord) {
  // Half of the entries are tier 1, a third tier 2 and a sixth tier 3.
  constexpr std::array TIERS = {1, 1, 1, 2, 2, 3};
  League* league = ownLeague(lord);
  if (league && !lord.player.today.hasDonated) donate(lord, *league, pick(TIERS));
});

// Looks anew each time, as a lord called to water may have left or watered meanwhile.
void waterOnce(Session& lord) {
  League* league = ownLeague(lord);
  if (league && !lord.player.today.hasWatered) water(lord, *league, false);
}

const Habit watering("league watering", {.times = 1}, waterOnce);

// ---- What happens in each league at its time

using Time = int64_t (*)(const World&, const League&);

auto earliest(Time timeOf) {
  return [timeOf](const World& world) {
    int64_t next = Happening::NEVER;
    for (const auto& [number, league] : leagues(world).all) next = std::min(next, timeOf(world, league));
    return next;
  };
}
// happen must move the league's time on, or it would be due again at once, and must not remove a
// league, as the loop is still walking over them.
auto whereItIsTime(Time timeOf, void (*happen)(World&, League&)) {
  return [timeOf, happen](World& world) {
    for (auto& [number, league] : changeLeagues(world).all)
      if (timeOf(world, league) <= wallClock()) happen(world, league);
  };
}

bool isLedByLord(const World& world, const League& league) { return leaderOf(world, league).isLord; }

// A leader answers after 20 to 60 seconds, which the moment of the request decides.
int64_t answersAt(const World& world, const League& league) {
  if (league.applicants.empty() || !isLedByLord(world, league)) return Happening::NEVER;
  const int64_t asked = league.applicants.front().time;
  // Reckoned from the request and not rolled, as this is asked repeatedly and must give the same
  // time. A remainder of 15 means 35 seconds.
  return asked + (20 + asked % 40) * SECOND;
}

// Room and conditions are looked at again, since they may have changed while he waited. Either way
// he leaves the list, and the next one becomes the front.
void answerFirst(World& world, League& league) {
  Session& player = world.session(league.applicants.front().player);
  const bool canJoin = !isFull(world, league) && isWelcome(world, league, player.player);
  canJoin ? takeIn(player, league) : turnDown(player, league);
}

const Happening answers("lords answer who wants to join", earliest(answersAt),
                        whereItIsTime(answersAt, answerFirst));

// Free lords come to players who lead.
int64_t isAskedAt(const World& world, const League& league) {
  return isLedByLord(world, league) ? Happening::NEVER : league.nextLord;
}

void beAsked(World& world, League& league) {
  // Set before anything else, so that the time moves on even if no lord is found.
  league.nextLord = wallClock() + 5 * MINUTE;
  // Applicants count as if they were members already.
  if (membersOf(world, league).size() + league.applicants.size() >= MOST_MEMBERS) return;
  std::vector<const Player*> lords = world.everybody();
  std::erase_if(lords, [&](const Player* lord) {
    return !isLordForIt(lord) || leagueOf(world, *lord) || !isWelcome(world, league, *lord) ||
           std::ranges::count(league.applicants, lord->id, &Visit::player);
  });
  if (!lords.empty()) apply(world.session(pick(lords)->id), league);
}

const Happening requests("lords want to join a league", earliest(isAskedAt),
                         whereItIsTime(isAskedAt, beAsked));

int64_t comeAt(const World&, const League& league) {
  int64_t next = Happening::NEVER;
  for (const Visit& visit : league.called) next = std::min(next, visit.time);
  return next;
}

void come(World& world, League& league) {
  // A copy is walked, because the loop erases from the list itself.
  for (const Visit& visit : std::vector(league.called))
    if (visit.time <= wallClock()) {
      std::erase(league.called, visit);
      waterOnce(world.session(visit.player));
    }
}

const Happening helpers("lords come to water", earliest(comeAt), whereItIsTime(comeAt, come));

}  // namespace

void callToWater(Session& session, League& league) {
  constexpr int HELPERS = 3;
  World& world = session.world;
  announce(world, league, ChatText::CallToWater, {session.player, Piece::leagueTree()});
  std::vector<const Player*> lords;
  for (const int64_t id : membersOf(world, league)) {
    const Player* member = world.known(id);
    // Those already on their way are left out, so another call brings others.
    if (member->isLord && !member->today.hasWatered && !std::ranges::count(league.called, id, &Visit::player))
      lords.push_back(member);
  }
  // Lords who are here go first, and absent ones fill up the three.
  std::ranges::stable_partition(lords, [&](const Player* lord) { return world.isHere(*lord); });
  for (const Player* lord : lords | std::views::take(HELPERS))
    league.called.push_back({lord->id, wallClock() + SECOND + roll(18 * SECOND)});
}
