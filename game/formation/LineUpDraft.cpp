#include "game/formation/LineUpDraft.h"

#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "proto/formation.pb.h"

namespace {

struct Saved : Model {
  msg::ZhenfaReqMsg latest;
};

// As it can stand by now, whenever it was made: seats have opened since, and heroes have left.
LineUp upToDate(LineUp lineUp, const LineUp& told) {
  for (int seat = 1; seat <= LineUp::SEATS; ++seat) {
    int& hero = lineUp.seats[seat - 1];
    const bool hasOpened = hero == LineUp::CLOSED && told.heroOn(seat) != LineUp::CLOSED;
    if (hasOpened || model<HeroModel>().hasLeft(hero)) hero = LineUp::OPEN;
  }
  return lineUp;
}

LineUp savedLineUp(int formation) {
  const LineUp* saved = model<FormationModel>().getAllFormation().find(formation);
  return saved ? *saved : LineUp{};
}

void add(msg::ZhenfaReqMsg& request, int formation, const LineUp& lineUp) {
  msg::ZhenfaParams& added = *request.add_params();
  added.set_id(formation);
  added.set_position(lineUp.text());
}

// It holds from now on, also before the server has answered.
void hold(const msg::ZhenfaReqMsg& request) {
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
  for (auto& [id, lineUp] : told)
    for (const msg::ZhenfaParams& formation : saved.params())
      if (formation.id() == id) lineUp = upToDate(LineUp::read(formation.position()), lineUp);
  model<FormationModel>().currentlyZhenfaId = saved.currentlyzhenfaid();
  model<UserModel>().userVo.roleSkillId = saved.skillid();
}

LineUpDraft::LineUpDraft() : leadSkill_(user().roleSkillId) {
  choose(model<FormationModel>().currentlyZhenfaId);
  changed_ = false;
}

void LineUpDraft::choose(int formation) {
  const LineUp saved = savedLineUp(formation);
  seen_.try_emplace(formation, Seen{saved, saved});
  formation_ = formation;
  changed_ = true;
}

void LineUpDraft::lead(int skill) {
  if (std::exchange(leadSkill_, skill) != skill) changed_ = true;
}

void LineUpDraft::place(int heroId, int seat) {
  now().place(heroId, seat);
  changed_ = true;
}

void LineUpDraft::exchange(int seat, int other) {
  now().exchange(seat, other);
  changed_ = true;
}

void LineUpDraft::takeDown(int seat) {
  now().takeDown(lineUp().heroOn(seat));
  changed_ = true;
}

void LineUpDraft::follow() {
  for (auto& [id, seen] : seen_) seen = {.saved = savedLineUp(id), .now = readyLineUp(id)};
}

// One that he has only looked at is none of his doing.
LineUp LineUpDraft::readyLineUp(int formation) const {
  const auto& [saved, now] = seen_.at(formation);
  const LineUp told = savedLineUp(formation);
  return upToDate(now == saved ? told : now, told);
}

void LineUpDraft::addTo(msg::BattleReqMsg& battle) const {
  if (!changed_) return;
  battle.set_currentlyzhenfaid(formation_);
  battle.set_position(readyLineUp(formation_).text());
  battle.set_skillid(leadSkill_);
}

void LineUpDraft::save(int from) {
  if (model<FormationModel>().getAllFormation().empty()) return;  // nobody knows yet who stands where
  msg::ZhenfaReqMsg request;
  request.set_currentlyzhenfaid(formation_);
  for (const auto& [id, seen] : seen_) add(request, id, readyLineUp(id));
  request.set_skillid(leadSkill_);
  if (from) request.set_datasrc(from);
  hold(request);
  changed_ = false;
}

void saveSuccessor(int formation, int leaves, int comes, int from) {
  LineUp lineUp = savedLineUp(formation);
  const int seat = lineUp.seatOf(leaves);
  if (!seat) return;
  comes ? lineUp.place(comes, seat) : lineUp.takeDown(leaves);
  msg::ZhenfaReqMsg request;
  request.set_currentlyzhenfaid(model<FormationModel>().currentlyZhenfaId);
  add(request, formation, lineUp);
  request.set_skillid(user().roleSkillId);
  if (from) request.set_datasrc(from);
  hold(request);
}
