#include "game/formation/LineUpDraft.h"

#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "proto/Heroes.h"
#include "proto/formation.pb.h"

LineUpDraft::LineUpDraft() : leadSkill_(user().roleSkillId) {
  choose(model<FormationModel>().currentlyZhenfaId);
  changed_ = false;
}

void LineUpDraft::choose(int formation) {
  const LineUp* saved = model<FormationModel>().getAllFormation().find(formation);
  seen_.try_emplace(formation, saved ? *saved : LineUp{});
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

// Whoever has left the player meanwhile leaves an open seat.
LineUp LineUpDraft::readyLineUp(int formation) const {
  LineUp lineUp = seen_.at(formation);
  for (int& seat : lineUp.seats)
    if (seat > 0 && seat != ROLE_HERO && !model<HeroModel>().getHeroVo(seat)) seat = LineUp::OPEN;
  return lineUp;
}

void LineUpDraft::addTo(msg::BattleReqMsg& battle) const {
  if (!changed_) return;
  battle.set_currentlyzhenfaid(formation_);
  battle.set_position(readyLineUp(formation_).text());
  battle.set_skillid(leadSkill_);
}

void LineUpDraft::save(int from) const {
  msg::ZhenfaReqMsg request;
  request.set_currentlyzhenfaid(formation_);
  for (const auto& [id, lineUp] : seen_) {
    msg::ZhenfaParams& formation = *request.add_params();
    formation.set_id(id);
    formation.set_position(readyLineUp(id).text());
  }
  request.set_skillid(leadSkill_);
  if (from) request.set_datasrc(from);
  leaveNote(request);
  remember();
}

// The answer may be slow, and the player back here before it.
void LineUpDraft::remember() const {
  FormationModel& formations = model<FormationModel>();
  std::vector<std::pair<int, LineUp>> saved;
  for (const auto& [id, lineUp] : formations.getAllFormation())
    saved.emplace_back(id, seen_.contains(id) ? readyLineUp(id) : lineUp);
  formations.setFormations(saved);
  formations.currentlyZhenfaId = formation_;
  model<UserModel>().userVo.roleSkillId = leadSkill_;
}
