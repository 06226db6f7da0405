#include "game/formation/FormationModel.h"
#include "game/formation/LineUpDraft.h"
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
  // Of others nobody knows which word answers: the latest holds, and the answer is never far behind.
  if (hasOurRules()) keepSaved(list);
  formations.setFormations(list);
  emit(LineUpsTold{});
}};

// It answers who has asked for it.
const Handles<msg::ZhenfaAutoResMsg> equipPassedOn{[](const msg::ZhenfaAutoResMsg&) {}};

}  // namespace
