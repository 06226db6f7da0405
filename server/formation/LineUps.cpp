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

// Closed seats open in an order of the formation's own.
void openSeats(SavedLineUp& lineUp, int count) {
  const FormationTypeInfo* row = table<FormationTypeInfo>().find(lineUp.formation);
  if (!row) return;
  for (int seat : row->openPosition) {
    if (count == 0) return;
    if (lineUp.seats[seat] >= 0) continue;
    lineUp.seats[seat] = 0;
    --count;
  }
}

// The player's own figure stands on the first seat.
void add(Player& player, int formation) {
  const FormationTypeInfo* row = table<FormationTypeInfo>().find(formation);
  if (!row || std::ranges::count(player.lineUps, formation, &SavedLineUp::formation)) return;
  SavedLineUp lineUp{formation, std::vector<int>(SEATS, -1)};
  openSeats(lineUp, OPEN_AT_FIRST + player.moreSeats);
  lineUp.seats[row->openPosition[0]] = ROLE_HERO;
  player.lineUps.push_back(lineUp);
}

const SavedLineUp* lineUpInUse(const Player& player) {
  const auto lineUp = std::ranges::find(player.lineUps, player.formation, &SavedLineUp::formation);
  return lineUp == player.lineUps.end() ? nullptr : &*lineUp;
}

// In a formation that he has not filled yet stand those of the one in use, in the same order from the front.
std::vector<int> seatsOf(const Player& player, const SavedLineUp& lineUp) {
  const SavedLineUp* inUse = lineUpInUse(player);
  if (!inUse || std::ranges::count_if(lineUp.seats, [](int hero) { return hero > 0; }) > 1)
    return lineUp.seats;
  std::vector<int> seats = lineUp.seats;
  auto next = inUse->seats.begin();
  for (int& seat : seats) {
    if (seat < 0) continue;
    next = std::find_if(next, inUse->seats.end(), [](int hero) { return hero >= 0; });
    seat = next == inUse->seats.end() ? 0 : *next++;
  }
  return std::ranges::count(seats, ROLE_HERO) ? seats : lineUp.seats;
}

// Open seats stay open and closed ones closed. Those who stand there are the player's, each of them once, and
// he himself is among them.
bool isAllowed(const Player& player, const SavedLineUp& before, const std::vector<int>& seats) {
  if (seats.size() != before.seats.size()) return false;
  for (size_t i = 0; i < seats.size(); ++i) {
    if ((seats[i] < 0) != (before.seats[i] < 0)) return false;
    if (seats[i] <= 0) continue;
    bool owned = std::ranges::count(player.heroes, seats[i], &Hero::id) > 0;
    if (!owned || std::ranges::count(seats, seats[i]) > 1) return false;
  }
  return std::ranges::count(seats, ROLE_HERO) > 0;
}

// The player may not have heard yet that a seat has opened, or that somebody has left.
std::vector<int> upToDate(const Player& player, const SavedLineUp& now, std::vector<int> seats) {
  for (size_t i = 0; i < std::min(seats.size(), now.seats.size()); ++i) {
    const bool hasOpened = seats[i] < 0 && now.seats[i] >= 0;
    if (hasOpened || std::ranges::count(player.dismissed, seats[i], &Hero::id)) seats[i] = 0;
  }
  return seats;
}

bool place(Player& player, int formation, const std::string& position) {
  const auto lineUp = std::ranges::find(player.lineUps, formation, &SavedLineUp::formation);
  if (lineUp == player.lineUps.end()) return false;
  const std::vector<int> seats = upToDate(player, *lineUp, Cell(position));
  if (!isAllowed(player, *lineUp, seats)) return false;
  lineUp->seats = seats;
  return true;
}

// A formation that he has only looked at comes back as it was told, and is still to be filled.
void save(Player& player, const msg::ZhenfaReqMsg& wish) {
  std::map<int, std::string> told;
  for (const SavedLineUp& lineUp : player.lineUps) told[lineUp.formation] = joined(seatsOf(player, lineUp));
  const auto chosen = std::ranges::find(player.lineUps, wish.currentlyzhenfaid(), &SavedLineUp::formation);
  if (chosen != player.lineUps.end()) {
    chosen->seats = seatsOf(player, *chosen);
    player.formation = chosen->formation;
  }
  for (const msg::ZhenfaParams& seen : wish.params())
    if (seen.position() != told[seen.id()]) place(player, seen.id(), seen.position());
}

// The lead skill decides what figure the player is. False: he has not learnt it.
bool lead(Player& player, int skill) {
  const HeroAllSkillInfo* row = getHeroSkillInfo(skill);
  if (!row || !std::ranges::count(leadSkills(player), skill)) return false;
  player.roleSkill = skill;
  player.roleHero = row->roleId;
  return true;
}

const Answers<msg::ZhenfaReqMsg> saveLineUps{[](Session& session, const msg::ZhenfaReqMsg& wish) {
  const int skill = session.player.roleSkill;
  save(session.player, wish);
  if (lead(session.player, wish.skillid()) && session.player.roleSkill != skill)
    countGuideStep(session, GuidActionId::SwitchLeadSkill);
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
      return lineUp && player.heroes.size() > 1 && std::ranges::count(lineUp->seats, 0) > 0;
    },
    [](Player& player) {
      const SavedLineUp* lineUp = lineUpInUse(player);
      return lineUp && std::ranges::count_if(lineUp->seats, [](int hero) { return hero > 0; }) > 1;
    }};

}  // namespace

bool standsReady(const Player& player, int heroId) {
  const SavedLineUp* lineUp = lineUpInUse(player);
  return lineUp && std::ranges::count(lineUp->seats, heroId) > 0;
}

std::optional<Player> linedUp(const Player& player, const msg::BattleReqMsg& wish) {
  Player ready = player;
  if (wish.has_currentlyzhenfaid()) {
    if (!place(ready, wish.currentlyzhenfaid(), wish.position())) return {};
    ready.formation = wish.currentlyzhenfaid();
  }
  if (wish.has_skillid() && !lead(ready, wish.skillid())) return {};
  const SavedLineUp* lineUp = lineUpInUse(ready);
  if (!lineUp || !isAllowed(ready, *lineUp, lineUp->seats)) return {};
  return ready;
}

void openSeat(Session& session) {
  ++session.player.moreSeats;
  for (SavedLineUp& lineUp : session.player.lineUps) openSeats(lineUp, 1);
  tellLineUps(session);
}

void openFormation(Session& session, int formation) {
  add(session.player, formation);
  tellLineUps(session);
}

void tellLineUps(Session& session) {
  Player& player = session.player;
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
