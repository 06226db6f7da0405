/*
 * Keeps the player's adviser up to date from the server's messages and looks up his levels, skills
 * and pictures in the tables. A state message replaces the whole adviser and then emits
 * ArmyAdviserUpdate, on which views redraw. A study result is only stored in the model, without an
 * event, and waits there for the state that follows.
 */
#include "game/adviser/ArmyAdviserModel.h"

#include <algorithm>
#include <array>

#include "game/adviser/ArmyAdviserSkillEffectInfo.h"
#include "game/adviser/ArmyAdviserSkillNameInfo.h"
#include "game/core/Bounded.h"
#include "game/net/Handles.h"
#include "game/ui/Badges.h"

namespace {

const Handles<msg::CommanderResMsg> state{[](const msg::CommanderResMsg& message) {
  // Set before the event goes out, since its listeners read the adviser from the model.
  model<ArmyAdviserModel>().adviser = adviserOf(message);
  emit(ArmyAdviserUpdate{});
  refreshBadge(ARMY_ADVISER);
  refreshBadge(EXCITING_ACTIVITY);  // which rewards his level
}};

// The new experience follows, and then the screen shows both.
const Handles<msg::CommanderOfferResMsg> studied{[](const msg::CommanderOfferResMsg& message) {
  model<ArmyAdviserModel>().offer = {message.exp(), message.crit()};
}};

}  // namespace

const ArmyAdviserLevelInfo* ArmyAdviserVo::nextLevel() const {
  return table<ArmyAdviserLevelInfo>().ifAny(Bounded(level) + 1);
}

// A place past the end of skillSeq gives null, so callers may ask for places that are not filled.
const ArmyAdviserSkillInfo* ArmyAdviserVo::skillAt(size_t place) const {
  return place < skillSeq.size() ? table<ArmyAdviserSkillInfo>().find(skillSeq[place]) : nullptr;
}

ArmyAdviserVo adviserOf(const msg::CommanderResMsg& message) {
  // A negative level becomes 0, the level that an adviser without any star has.
  return {
      std::max(0, message.level()), message.exp(), {message.skillseq().begin(), message.skillseq().end()}};
}

std::string titleImage(int level) {
  constexpr std::array IMAGES = {"JS_ZhuBu.png",   "JS_CanJun.png",    "JS_JiJiu.png",    "JS_XiaoWei.png",
                                 "JS_TaiShou.png", "JS_ZhongLang.png", "JS_ZhangShi.png", "JS_DuJun.png",
                                 "JS_TaiWei.png",  "JS_ChengXiang.png"};
  // Levels 1 to 10 give 0 and 11 to 20 give 1. Level 0 gives 0 as well, because -1 / 10 is cut
  // towards zero, and the clamp below holds levels above 100 at the last picture.
  const int title = (level - 1) / ArmyAdviserVo::STARS;
  return IMAGES[static_cast<size_t>(std::clamp(title, 0, static_cast<int>(IMAGES.size()) - 1))];
}

// An unknown effect gives an empty list. Characters that the name table lacks are left out, so
// there can be fewer pictures than characters.
std::vector<std::string> getSkillName(int effectId) {
  std::vector<std::string> pictures;
  const ArmyAdviserSkillEffectInfo* effect = table<ArmyAdviserSkillEffectInfo>().find(effectId);
  if (!effect) return pictures;
  for (const std::string& character : effect->skillName)
    if (const auto* info = table<ArmyAdviserSkillNameInfo>().find(character)) pictures.push_back(info->icon);
  return pictures;
}
