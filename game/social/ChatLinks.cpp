/*
 * Makes a place in a chat line answer to the finger. lead() asks tipOf() first: where that gives a
 * tip, the place shows it; otherwise a tap goes to follow(), which opens a module, a player's menu
 * or a battle report by the link's type. The two switches share no type, so a link either explains
 * or leads.
 */
#include "game/social/ChatLinks.h"

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/adviser/ArmyAdviserTips.h"
#include "game/campaign/WatchReport.h"
#include "game/formation/FormationTipViews.h"
#include "game/hero/TipHeroIcon.h"
#include "game/item/ItemTips.h"
#include "game/league/BundModel.h"
#include "game/league/LeagueQuestions.h"
#include "game/main/MainButtons.h"
#include "game/social/PlayerMenu.h"
#include "game/ui/Modules.h"
#include "game/ui/ToolTip.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Activities.h"
#include "proto/Chat.h"
#include "proto/Items.h"

namespace {

// The tree belongs to the league, which has to be open first. Whoever looks at something else by then stays
// there.
void openLeagueTree(const Owner& reader) {
  // The answer comes later, so the panels are looked at in the callback and not before. The tree
  // opens only if the request was answered and the last of the open panels holds the reader. The
  // cast to a reference throws std::bad_cast for a reader that is no Node.
  ask(reader, OpenLeague(), [&lines = dynamic_cast<const Node&>(reader)](Ending how) {
    const std::vector<Ref<Node>> panels = openPanels();
    const bool isReading = !panels.empty() && panels.back()->holds(lines);
    if (how == Ending::Answered && isReading)
      open(model<BundModel>().isAddBund() ? OPEN_BUND_WATER : OTHER_BUND);
  });
}

void openActivity(int id) {
  // The first recharge has a module of its own, and a tap does nothing while it is not offered.
  if (id != Activity::FirstRecharge) return open(EXCITING_ACTIVITY, id);
  if (isFirstRechargeOffered()) open(FIRST_RECHARGE_GIFT);
}

void follow(const Owner& reader, const NeedClickVo& link, Point onStage) {
  const auto goTo = [](const auto& room) {
    if (isRoomOpen(room.name)) open(room);
  };
  switch (link.type) {
    case ChatPiece::Player:
      return showPlayerMenu(reader, link.currencyId, link.name, onStage);
    case ChatPiece::LeagueTree:
      return openLeagueTree(reader);
    case ChatPiece::Activity:
      return openActivity(static_cast<int>(link.currencyId));
    case ChatPiece::Membership:
      return hasOurRules() ? goTo(LUSTER_PASS) : open(LUSTER_PASS);  // others have no button for it
    case ChatPiece::Escort:
      return goTo(DELIVERY);
    case ChatPiece::BattleReport:
      return watchReport(model<ChatModel>(), {std::to_string(link.currencyId)});
  }
}

// None where a tap leads somewhere instead, and where no table knows the thing.
TipMaker tipOf(const NeedClickVo& link) {
  const int id = static_cast<int>(link.currencyId);
  switch (link.type) {
    case ChatPiece::Weapon:
      return tip<TipEquip>(ItemType::Weapon, id);
    case ChatPiece::Armor:
      return tip<TipEquip>(ItemType::Armor, id);
    case ChatPiece::MagicWeapon:
      return tip<TipMaxLevelMagicweapon>(id);
    case ChatPiece::Hero:
      return tip<TipHeroIcon>(id);
    case ChatPiece::HeroSkill:
      return tip<SkillTip>(id);
    case ChatPiece::Formation:
      return tip<ZhenFaTip>(id);
    case ChatPiece::AdviserSkill:
      // This id is looked up here first. For an unknown one the result is null, and the tap then
      // finds no case in follow() and does nothing.
      return table<ArmyAdviserSkillInfo>().find(id) ? tip<ArmyAdviserTips>(id) : nullptr;
  }
  return nullptr;
}

}  // namespace

void lead(const Owner& reader, Node& place, const NeedClickVo& link) {
  place.cursor(HAND);
  if (const TipMaker tip = tipOf(link)) {
    toolTip(place, tip);
    toolTipTouch(place, tip);
  } else {
    constexpr TapRule MAY_MOVE_AWAY{.inside = false};  // with its line, as others come
    // The link is captured by copy, since the tap comes long after lead() has returned.
    onTap(place, MAY_MOVE_AWAY, [&reader, link](const Touch& touch) { follow(reader, link, touch.at); });
  }
}
