/*
 * Keeps the record of all leagues and answers who belongs to one, in which order and with which
 * post. A league holds no list of plain members: membersOf finds them by the league number that
 * each player carries, and just the officers stand in the league itself. Reading goes through
 * leagues, changing through changeLeagues. Other code relies on a league having at least one known
 * officer, which leaveOutUnknown restores when players are gone.
 */
#include "server/league/League.h"

#include <algorithm>
#include <tuple>

#include "engine/platform/Time.h"
#include "game/league/BundLevelExpInfo.h"
#include "server/Shared.h"
#include "server/arena/Ladder.h"

KEPT(LeagueNote, time, news, name, words)
KEPT(Donation, player, tier)
KEPT(Visit, player, time)
KEPT(League, number, name, notice, introduction, banner, level, exp, needsRank, needsLevel, takesAnybody,
     officers, applicants, turnedDown, donations, watering, called, nextLord, log)
KEPT(Leagues, all, last, day, haveLords)

namespace {

const Shared<Leagues> record("leagues");

}  // namespace

const Leagues& leagues(const World& world) { return record.of(world); }
Leagues& changeLeagues(World& world) { return record.change(world); }

// Somebody has to lead those who are left.
void Leagues::leaveOutUnknown(const World& world) {
  for (auto& [number, league] : all) {
    std::erase_if(league.officers, [&](int64_t id) { return !world.known(id); });
    // Comes after the unknown officers are out. With no officers left postOf gives everybody the
    // same post, so the first member is the one with the highest total contribution, and between
    // equals the one with the lowest id.
    if (const auto members = membersOf(world, league); league.officers.empty() && !members.empty())
      league.officers = {members.front()};
    for (std::vector<Visit>* visits : {&league.applicants, &league.called})
      std::erase_if(*visits, [&](const Visit& visit) { return !world.known(visit.player); });
  }
  // leaderOf reads the first officer without asking whether there is one, so a league that found
  // no new leader has to go.
  std::erase_if(all, [](const auto& each) { return each.second.officers.empty(); });
}

const Player& leaderOf(const World& world, const League& league) {
  return *world.known(league.officers.front());
}

const League* leagueOf(const World& world, const Player& player) {
  const auto& all = leagues(world).all;
  const auto own = all.find(player.allegiance.league);
  return own == all.end() ? nullptr : &own->second;
}

std::vector<int64_t> membersOf(const World& world, const League& league) {
  // Post and total are negated so that a plain ascending sort puts the highest first. A leader has
  // -2, a deputy -1 and a member 0; two deputies with totals of 500 and 300 become (-1, -500) and
  // (-1, -300), in that order. The id settles ties.
  std::vector<std::tuple<int, int, int64_t>> members;
  for (const Player* player : world.everybody())
    if (player->allegiance.league == league.number)
      members.emplace_back(-postOf(league, player->id), -player->allegiance.total, player->id);
  std::ranges::sort(members);
  std::vector<int64_t> numbers;
  for (const auto& [post, total, id] : members) numbers.push_back(id);
  return numbers;
}

std::vector<const League*> leaguesByRank(const World& world) {
  std::vector<const League*> all;
  for (const auto& [number, league] : leagues(world).all) all.push_back(&league);
  // Level counts first, experience within it second. Equals stay in the order of the map, the
  // lower number first.
  std::ranges::stable_sort(all, [](const League* a, const League* b) {
    return std::tuple(a->level, a->exp) > std::tuple(b->level, b->exp);
  });
  return all;
}

int postOf(const League& league, int64_t player) {
  const auto officer = std::ranges::find(league.officers, player);
  if (officer == league.officers.end()) return Post::Member;
  return officer == league.officers.begin() ? Post::Leader : Post::Deputy;
}

bool isFull(const World& world, const League& league) {
  return membersOf(world, league).size() >= MOST_MEMBERS;
}

bool isWelcome(const World& world, const League& league, const Player& who) {
  const int rank = league.needsRank ? rankOf(world, who.id) : 0;
  if (std::ranges::count(league.turnedDown, who.id)) return false;
  // A rank of 0 fails any demand for one: with needsRank 100, rank 37 will do, but 101 and 0 will
  // not. Whether there is room left is not asked here; see isFull.
  return who.level >= league.needsLevel && (!league.needsRank || (rank && rank <= league.needsRank));
}

std::string conditionOf(const League& league) {
  return std::to_string(league.needsRank) + ',' + std::to_string(league.needsLevel);
}

// Whoever comes and goes again and again stands there once, or nothing else would be left.
void note(League& league, int news, const std::string& name, const std::vector<std::string>& words) {
  constexpr size_t REMEMBERED = 40;
  const auto isVisit = [](int news) { return news == LeagueNews::Joined || news == LeagueNews::Left; };
  if (isVisit(news))
    std::erase_if(league.log, [&](const LeagueNote& one) { return isVisit(one.news) && one.name == name; });
  league.log.insert(league.log.begin(), {wallClock(), news, name, words});
  // Each call adds one note, so taking one off the end keeps the limit.
  if (league.log.size() > REMEMBERED) league.log.pop_back();
}

void announce(World& world, const League& league, int text, const std::vector<Piece>& pieces) {
  announce(world, text, pieces, membersOf(world, league));
}

void gainExperience(World& world, League& league, int exp) {
  const auto& levels = table<BundLevelExpInfo>();
  league.exp += exp;
  // A level's exp is the price of leaving it, and what is left over counts towards the next. If
  // levels 1 and 2 cost 1000 and 1500, a gain of 2600 from nothing passes both and leaves 100 at
  // level 3. At the last level nothing is taken off any more and exp goes on growing.
  for (auto* level = levels.find(league.level);
       level && league.exp >= level->exp && levels.ifAny(league.level + 1);
       level = levels.find(league.level)) {
    league.exp -= level->exp;
    ++league.level;
    note(league, LeagueNews::Rose, "", {std::to_string(league.level)});
    announce(world, league, ChatText::LeagueRose, {Piece::number(league.level)});
  }
}

// The three counters move together: total orders the members in membersOf, while the other two are
// told to the player as what he has now and what he gave today.
void contribute(Player& member, int contribution) {
  member.allegiance.contribution += contribution;
  member.allegiance.total += contribution;
  member.today.contribution += contribution;
}
