#include "game/formation/FormationModel.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "proto/formation.pb.h"

namespace {

const Handles<msg::ZhenfaResMsg> formations{[](const msg::ZhenfaResMsg& message) {
  UserVo& user = model<UserModel>().userVo;
  user.roleHeroId = message.roleheroid();
  user.roleSkillId = message.roleskillid();
  FormationModel& formations = model<FormationModel>();
  formations.currentlyZhenfaId = message.currentlyzhenfaid();
  std::vector<std::pair<int, LineUp>> list;
  for (const msg::Zhenfa& formation : message.list())
    list.emplace_back(formation.id(), LineUp::read(formation.position()));
  formations.setFormations(list);
}};

const Handles<msg::ZhenfaAutoResMsg> equipPassedOn{[](const msg::ZhenfaAutoResMsg&) { emit(ComHero{}); }};

}  // namespace

void saveFormations(int from) {
  const FormationModel& formations = model<FormationModel>();
  msg::ZhenfaReqMsg request;
  request.set_currentlyzhenfaid(formations.currentlyZhenfaId);
  for (const auto& [id, lineUp] : formations.edited()) {
    msg::ZhenfaParams& formation = *request.add_params();
    formation.set_id(id);
    formation.set_position(formations.getFormationInfo(id));
  }
  request.set_skillid(model<UserModel>().userVo.roleSkillId);
  if (from) request.set_datasrc(from);
  send(request);
}
