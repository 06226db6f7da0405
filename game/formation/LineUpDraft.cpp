#include "game/formation/LineUpDraft.h"

#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "proto/Heroes.h"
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
    const bool hasLeft = hero > 0 && hero != ROLE_HERO && !model<HeroModel>().getHeroVo(hero);
    if (hasOpened || hasLeft) hero = LineUp::OPEN;
  }
  return lineUp;
}

LineUp savedLineUp(int formation) {
  const LineUp* saved = model<FormationModel>().getAllFormation().find(formation);
  return saved ? *saved : LineUp{};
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
  msg::ZhenfaReqMsg request;
  request.set_currentlyzhenfaid(formation_);
  for (const auto& [id, seen] : seen_) {
    msg::ZhenfaParams& formation = *request.add_params();
    formation.set_id(id);
    formation.set_position(readyLineUp(id).text());
  }
  request.set_skillid(leadSkill_);
  if (from) request.set_datasrc(from);
  leaveNote(request);
  model<Saved>().latest = request;
  changed_ = false;

  FormationModel& formations = model<FormationModel>();
  std::vector<std::pair<int, LineUp>> known(formations.getAllFormation().begin(),
                                            formations.getAllFormation().end());
  keepSaved(known);
  formations.setFormations(known);
}
