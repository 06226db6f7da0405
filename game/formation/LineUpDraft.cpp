/*
 * Holds the player's unsaved changes to formations and lead skill, and carries them into a save.
 * Reading falls through to the saved line-up until a formation is first changed; then a copy is
 * kept as its draft. A save builds one request, makes it hold at once in the models and drops the
 * drafts. While that request is on its way, keepSaved lays it over whatever the server tells.
 */
#include "game/formation/LineUpDraft.h"

#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/net/GameSocket.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "proto/formation.pb.h"

namespace {

struct Saved : Model {
  msg::ZhenfaReqMsg latest;
};

// As it can stand by now, whenever it was made: seats have opened since, and heroes have left.
LineUp upToDate(LineUp lineUp, const LineUp& told) {
  // A seat that is closed in the old line-up but not in the told one becomes open. What the server
  // has on it does not matter: only CLOSED is compared.
  for (int seat = 1; seat <= LineUp::SEATS; ++seat) {
    int& hero = lineUp.seats[seat - 1];
    const bool hasOpened = hero == LineUp::CLOSED && told.heroOn(seat) != LineUp::CLOSED;
    if (hasOpened || model<HeroModel>().hasLeft(hero)) hero = LineUp::OPEN;
  }
  return lineUp;
}

const LineUp& savedLineUp(int formation) {
  // Outlives the call, so that the reference stays good; all its seats are closed.
  static const LineUp none;
  const LineUp* saved = model<FormationModel>().getAllFormation().find(formation);
  return saved ? *saved : none;
}

// It holds from now on, also before the server has answered.
void hold(const msg::ZhenfaReqMsg& request) {
  // The note and the remembered request come before keepSaved, which reads that request and does
  // nothing unless it is on its way.
  leaveNote(request);
  model<Saved>().latest = request;
  FormationModel& formations = model<FormationModel>();
  std::vector<std::pair<int, LineUp>> known(formations.getAllFormation().begin(),
                                            formations.getAllFormation().end());
  keepSaved(known);
  formations.setFormations(known);
}

}  // namespace

void keepSaved(std::vector<std::pair<int, LineUp>>& told) {
  const msg::ZhenfaReqMsg& saved = model<Saved>().latest;
  if (!isOnItsWay(saved)) return;
  // Only formations that the request names are replaced; the others stay as told.
  for (auto& [id, lineUp] : told)
    for (const msg::ZhenfaParams& formation : saved.params())
      if (formation.id() == id) lineUp = upToDate(LineUp::read(formation.position()), lineUp);
  model<FormationModel>().currentlyZhenfaId = saved.currentlyzhenfaid();
  model<UserModel>().userVo.roleSkillId = saved.skillid();
}

LineUpDraft::LineUpDraft()
    : formation_(model<FormationModel>().currentlyZhenfaId), leadSkill_(user().roleSkillId) {
  // The current formation counts as seen from the start, so a save always includes it.
  seen_ = {formation_};
}

const LineUp& LineUpDraft::lineUpOf(int formation) const {
  const auto draft = drafts_.find(formation);
  return draft == drafts_.end() ? savedLineUp(formation) : draft->second;
}

LineUp& LineUpDraft::change(int formation) {
  changed_ = true;
  seen_.insert(formation);
  // Copies the saved line-up only the first time; later calls find the draft with its changes. The
  // draft counts as changed even if the step that follows moves nobody, as with a closed seat.
  return drafts_.try_emplace(formation, savedLineUp(formation)).first->second;
}

void LineUpDraft::choose(int formation) {
  seen_.insert(formation);
  formation_ = formation;
  changed_ = true;
}

void LineUpDraft::lead(int skill) {
  if (std::exchange(leadSkill_, skill) != skill) changed_ = true;
}

void LineUpDraft::place(int heroId, int seat) { change(formation_).place(heroId, seat); }

void LineUpDraft::exchange(int seat, int other) { change(formation_).exchange(seat, other); }

void LineUpDraft::takeDown(int seat) { change(formation_).takeDown(lineUp().heroOn(seat)); }

void LineUpDraft::succeed(int formation, int leaves, int comes) {
  const int seat = lineUpOf(formation).seatOf(leaves);
  if (!seat) return;  // the server has told it already
  comes ? change(formation).place(comes, seat) : change(formation).takeDown(leaves);
}

void LineUpDraft::follow() {
  // Touches the drafts alone and leaves changed_ as it was, since the player has done nothing.
  for (auto& [formation, draft] : drafts_) draft = upToDate(draft, savedLineUp(formation));
}

void LineUpDraft::addTo(msg::BattleReqMsg& battle) const {
  // Without changes the battle message gets none of these fields.
  if (!changed_) return;
  battle.set_currentlyzhenfaid(formation_);
  battle.set_position(upToDate(lineUp(), savedLineUp(formation_)).text());
  battle.set_skillid(leadSkill_);
}

void LineUpDraft::save(int from) {
  if (model<FormationModel>().getAllFormation().empty()) return;  // nobody knows yet who stands where
  msg::ZhenfaReqMsg request;
  request.set_currentlyzhenfaid(formation_);
  for (const int formation : seen_) {
    // Ours leaves alone what he has only looked at; others hear of all that he has seen.
    if (hasOurRules() && formation != formation_ && !drafts_.contains(formation)) continue;
    msg::ZhenfaParams& seen = *request.add_params();
    seen.set_id(formation);
    // Brought up to date once more, as seats may have opened or heroes left since the draft was
    // made.
    seen.set_position(upToDate(lineUpOf(formation), savedLineUp(formation)).text());
  }
  request.set_skillid(leadSkill_);
  if (from) request.set_datasrc(from);
  hold(request);
  // The drafts can go, as hold has just put the same seats among the saved ones. seen_ stays, so
  // later saves still consider these formations.
  drafts_.clear();
  changed_ = false;
}
