/*
 * Keeps the player's formations and who stands where in them. Saved seats hold heroes and zeros;
 * which seats are closed is not saved but worked out by seatsOf from the table and the number of
 * seats opened so far. What the client sends passes through place, which brings it up to date,
 * checks it and saves it. tellLineUps sends the result of seatsOf, and save later compares the
 * client's answer with that same text.
 */
#include <algorithm>
#include <map>

#include "game/core/Cell.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/formation.pb.h"
#include "server/Answers.h"
#include "server/Welcome.h"
#include "server/escort/Escorts.h"
#include "server/formation/LineUps.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"

namespace {

constexpr int SEATS = 16, OPEN_AT_FIRST = 5;
constexpr int FIRST_FORMATION = 1;
constexpr int OPEN = 0, CLOSED = -1;

// Takes a const or a changeable player alike. The pointer leads into player.lineUps and is void
// once add has appended another.
auto* lineUpOf(auto& player, int formation) {
  const auto lineUp = std::ranges::find(player.lineUps, formation, &SavedLineUp::formation);
  return lineUp == player.lineUps.end() ? nullptr : &*lineUp;
}
const SavedLineUp* lineUpInUse(const Player& player) { return lineUpOf(player, player.formation); }

// He himself stands on the first seat of his first formation; the others are to be filled.
void add(Player& player, int formation) {
  const FormationTypeInfo* row = table<FormationTypeInfo>().find(formation);
  // Nothing happens for a formation without a row or one he already has, so adding twice does no
  // harm to a filled line-up.
  if (!row || lineUpOf(player, formation)) return;
  SavedLineUp lineUp{.formation = formation};
  if (player.lineUps.empty()) {
    lineUp.seats.resize(SEATS);
    lineUp.seats[row->openPosition[0]] = ROLE_HERO;
  }
  // Any later formation is added with no seats at all. That emptiness is the sign by which seatsOf
  // knows that it is still to be filled.
  player.lineUps.push_back(lineUp);
}

std::vector<int> heroesOn(std::vector<int> seats) {
  std::ranges::replace(seats, CLOSED, OPEN);
  return seats;
}

// Open seats stay open and closed ones closed. Those who stand there are the player's, each of them once, and
// he himself is among them.
bool isAllowed(const Player& player, const std::vector<int>& before, const std::vector<int>& seats) {
  if (seats.size() != before.size()) return false;
  for (size_t i = 0; i < seats.size(); ++i) {
    // Closed in one must be closed in the other: −1 against 0 or a hero is refused, while 0
    // against a hero is an ordinary change.
    if ((seats[i] < 0) != (before[i] < 0)) return false;
    if (seats[i] <= 0) continue;
    bool owned = std::ranges::count(player.heroes, seats[i], &Hero::id) > 0;
    if (!owned || std::ranges::count(seats, seats[i]) > 1) return false;
  }
  return std::ranges::count(seats, ROLE_HERO) > 0;
}

// The player may not have heard yet that a seat has opened, or that somebody has left.
std::vector<int> upToDate(const Player& player, const std::vector<int>& now, std::vector<int> seats) {
  // Only the common length is gone through; isAllowed refuses a differing one afterwards. Without
  // these corrections a client that still sends −1 for a freshly opened seat, or the id of a
  // dismissed hero, would have its whole line-up turned down.
  for (size_t i = 0; i < std::min(seats.size(), now.size()); ++i) {
    const bool hasOpened = seats[i] < 0 && now[i] >= 0;
    if (hasOpened || std::ranges::count(player.dismissed, seats[i], &Hero::id)) seats[i] = OPEN;
  }
  return seats;
}

// Either the whole position is saved or nothing changes.
bool place(Player& player, int formation, const std::string& position) {
  SavedLineUp* lineUp = lineUpOf(player, formation);
  if (!lineUp) return false;
  const std::vector<int> now = seatsOf(player, *lineUp), seats = upToDate(player, now, Cell(position));
  if (!isAllowed(player, now, seats)) return false;
  lineUp->seats = heroesOn(seats);
  return true;
}

// A formation that he has only looked at comes back as it was told, and is still to be filled.
void save(Player& player, const msg::ZhenfaReqMsg& wish) {
  // Has to be worked out before anything is changed. A formation still to be filled mirrors the
  // one in use, so after the switch below it would read differently from what the client was told,
  // and would wrongly count as edited.
  std::map<int, std::string> told;
  for (const SavedLineUp& lineUp : player.lineUps) told[lineUp.formation] = joined(seatsOf(player, lineUp));
  if (SavedLineUp* chosen = lineUpOf(player, wish.currentlyzhenfaid())) {
    // The mirrored heroes are written down before the switch. Once this formation is the one in
    // use, it has no other to take them from.
    chosen->seats = heroesOn(seatsOf(player, *chosen));
    player.formation = chosen->formation;
  }
  for (const msg::ZhenfaParams& seen : wish.params())
    if (seen.position() != told[seen.id()]) place(player, seen.id(), seen.position());
}

// The lead skill decides what figure the player is. False: he has not learnt it.
bool lead(Player& player, int skill) {
  // Skill and figure change together or not at all.
  const HeroAllSkillInfo* row = getHeroSkillInfo(skill);
  if (!row || !std::ranges::count(leadSkills(player), skill)) return false;
  player.roleSkill = skill;
  player.roleHero = row->roleId;
  return true;
}

const Answers<msg::ZhenfaReqMsg> saveLineUps{[](Session& session, const msg::ZhenfaReqMsg& wish) {
  // Remembered so that sending the same skill again does not count as a switch.
  const int skill = session.player.roleSkill;
  save(session.player, wish);
  if (lead(session.player, wish.skillid()) && session.player.roleSkill != skill)
    countGuideStep(session, GuidActionId::SwitchLeadSkill);
  // Sent even if part of the wish was refused, so the client sees what has really been saved.
  tellLineUps(session);
  tellHeroes(session);  // another formation or figure changes what they can do
  if (wish.datasrc() == LineUpFrom::Escort) tellEscorts(session);
}};

const GuideStep switchSkill{GuidActionId::SwitchLeadSkill,
                            [](Player& player) { return leadSkills(player).size() > 1; }};

// Somebody has to stand there with him.
const GuideStep fillLineUp{
    GuidActionId::FillLineUp,
    [](Player& player) {
      const SavedLineUp* lineUp = lineUpInUse(player);
      return lineUp && player.heroes.size() > 1 && std::ranges::count(seatsOf(player, *lineUp), OPEN) > 0;
    },
    [](Player& player) {
      const SavedLineUp* lineUp = lineUpInUse(player);
      // Looks at the saved seats, not at seatsOf: the player alone on his first seat is one and
      // does not suffice.
      return lineUp && std::ranges::count_if(lineUp->seats, [](int hero) { return hero > 0; }) > 1;
    }};

}  // namespace

// In a formation that is still to be filled stand those of the one in use, in the same order from the front.
std::vector<int> seatsOf(const Player& player, const SavedLineUp& lineUp) {
  std::vector<int> seats(SEATS, CLOSED);
  const FormationTypeInfo* row = table<FormationTypeInfo>().find(lineUp.formation);
  if (!row) return seats;
  // With two more seats the first 5 + 2 = 7 positions of the row are open. Seats beyond the row's
  // length have no effect.
  const auto open = std::min(row->openPosition.size(), static_cast<size_t>(OPEN_AT_FIRST + player.moreSeats));
  for (size_t i = 0; i < open; ++i) seats[row->openPosition[i]] = OPEN;
  for (size_t i = 0; i < std::min(seats.size(), lineUp.seats.size()); ++i)
    if (lineUp.seats[i] > 0) seats[i] = lineUp.seats[i];
  const SavedLineUp* inUse = lineUpInUse(player);
  // The call below goes one level deep at most, because the formation in use is known to have
  // seats here and so returns at this line.
  if (!lineUp.seats.empty() || !inUse || inUse->seats.empty()) return seats;
  std::vector<int> others = seatsOf(player, *inUse);
  // Gaps travel along: −1, 7, 0, 9 becomes 7, 0, 9, and these go in turn onto the open seats of
  // this formation.
  std::erase(others, CLOSED);
  auto next = others.begin();
  for (int& seat : seats)
    if (seat != CLOSED && next != others.end()) seat = *next++;
  // With fewer open seats than in the other formation the last ones fall off. If the player was
  // among them, he takes the first position from whoever got it.
  if (!std::ranges::count(seats, ROLE_HERO)) seats[row->openPosition[0]] = ROLE_HERO;
  return seats;
}

void succeed(Player& player, int formation, int leaves, int comes) {
  SavedLineUp* lineUp = lineUpOf(player, formation);
  if (!lineUp || leaves == ROLE_HERO) return;
  std::vector<int> seats = heroesOn(seatsOf(player, *lineUp));
  const auto seat = std::ranges::find(seats, leaves);
  if (seat == seats.end()) return;
  // Whoever comes may already stand elsewhere and leaves that seat first. In 1, 5, 8, when 8
  // follows 5, this gives 1, 5, 0 and then 1, 8, 0. The other way round his new seat would be
  // cleared too.
  if (comes) std::ranges::replace(seats, comes, OPEN);
  *seat = comes;
  lineUp->seats = seats;
}

bool standsReady(const Player& player, int heroId) {
  const SavedLineUp* lineUp = lineUpInUse(player);
  return lineUp && std::ranges::count(lineUp->seats, heroId) > 0;
}

std::optional<Player> linedUp(const Player& player, const msg::BattleReqMsg& wish) {
  // Works on a copy, so a line-up sent for one battle does not alter the saved one.
  Player ready = player;
  if (wish.has_currentlyzhenfaid()) {
    if (!place(ready, wish.currentlyzhenfaid(), wish.position())) return {};
    ready.formation = wish.currentlyzhenfaid();
  }
  if (wish.has_skillid() && !lead(ready, wish.skillid())) return {};
  const SavedLineUp* lineUp = lineUpInUse(ready);
  if (!lineUp) return {};
  const std::vector<int> seats = seatsOf(ready, *lineUp);
  // Compared with itself, so size and closed seats agree anyway. What counts here is that the
  // heroes are his, that none stands twice and that he himself is there, also when the request
  // brought no position.
  return isAllowed(ready, seats, seats) ? std::optional(ready) : std::nullopt;
}

void openSeat(Session& session) {
  // One number for all formations; seatsOf applies it to each when it is next asked.
  ++session.player.moreSeats;
  tellLineUps(session);
}

void openFormation(Session& session, int formation) {
  add(session.player, formation);
  tellLineUps(session);
}

void tellLineUps(Session& session) {
  Player& player = session.player;
  // Whoever has no line-up yet gets his first one here, before anything is told.
  if (player.lineUps.empty()) add(player, FIRST_FORMATION);
  msg::ZhenfaResMsg lineUps;
  for (const SavedLineUp& lineUp : player.lineUps) {
    msg::Zhenfa* told = lineUps.add_list();
    told->set_id(lineUp.formation);
    told->set_position(joined(seatsOf(player, lineUp)));
  }
  lineUps.set_currentlyzhenfaid(player.formation);
  lineUps.set_roleheroid(player.roleHero);
  lineUps.set_roleskillid(player.roleSkill);
  session.send(lineUps);
}
