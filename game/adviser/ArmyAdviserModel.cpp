#include "game/adviser/ArmyAdviserModel.h"

#include "game/adviser/ArmyAdviserSkillEffectInfo.h"
#include "game/adviser/ArmyAdviserSkillNameInfo.h"
#include "game/net/Handles.h"
#include "game/ui/Badges.h"

namespace {

const Handles<msg::CommanderResMsg> state{[](const msg::CommanderResMsg& message) {
  model<ArmyAdviserModel>().adviser = adviserOf(message);
  emit(ArmyAdviserUpdate{});
  refreshBadge(ARMY_ADVISER);
}};

// The new experience follows, and then the screen shows both.
const Handles<msg::CommanderOfferResMsg> studied{[](const msg::CommanderOfferResMsg& message) {
  model<ArmyAdviserModel>().offer = {message.exp(), message.crit()};
}};

}  // namespace

std::vector<const ArmyAdviserSkillInfo*> ArmyAdviserVo::skills() const {
  std::vector<const ArmyAdviserSkillInfo*> infos;
  for (const int skill : skillSeq)
    if (const ArmyAdviserSkillInfo* info = table<ArmyAdviserSkillInfo>().find(skill)) infos.push_back(info);
  return infos;
}

ArmyAdviserVo adviserOf(const msg::CommanderResMsg& message) {
  return {message.level(), message.exp(), {message.skillseq().begin(), message.skillseq().end()}};
}

std::vector<std::string> getSkillName(int effectId) {
  std::vector<std::string> pictures;
  const ArmyAdviserSkillEffectInfo* effect = table<ArmyAdviserSkillEffectInfo>().find(effectId);
  if (!effect) return pictures;
  for (const std::string& character : effect->skillName)
    if (const auto* info = table<ArmyAdviserSkillNameInfo>().find(character)) pictures.push_back(info->icon);
  return pictures;
}
