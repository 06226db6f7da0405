/*
 * Keeps the player's formations and the skill that decides his figure. A request is saved as far
 * as it is allowed, other parts being passed over without a refusal, and the stored state is then
 * sent back, so the player sees what was really kept. In a seat, -1 means closed, 0 open and
 * empty, and a larger number is the id of the hero who stands there.
 */
#include <algorithm>

#include "game/core/Cell.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "proto/formation.pb.h"
#include "server/Answers.h"
#include "server/Heroes.h"
#include "server/Welcome.h"

namespace {

constexpr int SEATS = 16, OPEN_AT_FIRST = 5;
constexpr int FIRST_FORMATION = 1;

// A new formation has a few open seats, and the player's own figure stands on the first.
LineUp newLineUp(int formation) {
  LineUp lineUp{formation, std::vector<int>(SEATS, -1)};
  const FormationTypeInfo* row = table<FormationTypeInfo>().find(formation);
  if (!row) return lineUp;
  // The row must name at least five positions, each below SEATS. A formation without a row keeps
  // all its seats closed.
  for (int i = 0; i < OPEN_AT_FIRST; ++i) lineUp.seats[row->openPosition[i]] = i == 0 ? ROLE_HERO : 0;
  return lineUp;
}

// Open seats stay open and closed ones closed. Those who stand there are the player's, each of them once.
bool isAllowed(const Player& player, const LineUp& before, const std::vector<int>& seats) {
  if (seats.size() != before.seats.size()) return false;
  // If the player owns hero 9, seats 9, 0, -1 may become 0, 9, -1, but not 9, 9, -1, where he
  // stands twice, nor 9, 0, 0, which opens a seat.
  for (size_t i = 0; i < seats.size(); ++i) {
    if ((seats[i] < 0) != (before.seats[i] < 0)) return false;
    if (seats[i] <= 0) continue;
    bool owned = std::ranges::count(player.heroes, seats[i], &Hero::id) > 0;
    if (!owned || std::ranges::count(seats, seats[i]) > 1) return false;
  }
  return true;
}

void save(Player& player, const msg::ZhenfaReqMsg& wish) {
  for (const msg::ZhenfaParams& changed : wish.params()) {
    auto lineUp = std::ranges::find(player.lineUps, changed.id(), &LineUp::formation);
    std::vector<int> seats = Cell(changed.position());
    // Each formation is judged by itself, so a bad one doesn't hold back the others.
    if (lineUp != player.lineUps.end() && isAllowed(player, *lineUp, seats)) lineUp->seats = seats;
  }
  if (std::ranges::count(player.lineUps, wish.currentlyzhenfaid(), &LineUp::formation))
    player.formation = wish.currentlyzhenfaid();
}

// The lead skill decides what figure the player is.
bool lead(Player& player, int skill) {
  const HeroAllSkillInfo* row = getHeroSkillInfo(skill);
  // The current skill counts as no change, which spares sending the heroes again.
  if (!row || skill == player.roleSkill || !std::ranges::count(leadSkills(player), skill)) return false;
  player.roleSkill = skill;
  // valuesOf() picks the row of the player's figure by this, so the heroes must be sent after a
  // change.
  player.roleHero = row->roleId;
  return true;
}

const Answers<msg::ZhenfaReqMsg> saveLineUps{[](Session& session, const msg::ZhenfaReqMsg& wish) {
  save(session.player, wish);
  bool isAnother = lead(session.player, wish.skillid());
  tellLineUps(session);
  if (isAnother) tellHeroes(session);
}};

}  // namespace

void tellLineUps(Session& session) {
  Player& player = session.player;
  // A player without line-ups gets his first one here; save() only changes those that exist.
  if (player.lineUps.empty()) player.lineUps.push_back(newLineUp(FIRST_FORMATION));
  msg::ZhenfaResMsg lineUps;
  for (const LineUp& lineUp : player.lineUps) {
    msg::Zhenfa* told = lineUps.add_list();
    told->set_id(lineUp.formation);
    told->set_position(joined(lineUp.seats));
  }
  lineUps.set_currentlyzhenfaid(player.formation);
  lineUps.set_roleheroid(player.roleHero);
  lineUps.set_roleskillid(player.roleSkill);
  session.send(lineUps);
}
