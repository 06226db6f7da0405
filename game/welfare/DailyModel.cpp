/*
 * Takes the server's daily quests into DailyModel and tells the screens what is new. A quest is
 * stored first, then its actions, which live in one map because quests share them. Events and the
 * badge follow only where something changed. percent() later adds up a quest's progress from that
 * shared map.
 */
#include "game/welfare/DailyModel.h"

#include <algorithm>
#include <set>

#include "game/net/Handles.h"
#include "game/ui/Badges.h"
#include "proto/welfare.pb.h"

namespace {

void update(const msg::DailyAction& message, std::set<int>& changed) {
  // The count is capped at the need, so 7 of 5 is kept as 5 of 5 and can't make up for another
  // action in percent().
  const DailyActionVo action{std::min(message.nowcount(), message.needcount()), message.needcount()};
  auto& known = model<DailyModel>().actionV[message.actionid()];
  if (known.nowCount == action.nowCount && known.needCount == action.needCount) return;
  known = action;
  changed.insert(message.actionid());
  emit(DailyActionUpdate{message.actionid()});
}

void update(const msg::DailyQuest& message, std::set<int>& changed) {
  OrderedMap<int, DailyQuestVo>& quests = model<DailyModel>().questV;
  const DailyQuestVo* known = quests.find(message.questid());
  DailyQuestVo& quest = quests.put(message.questid(), known ? *known : DailyQuestVo{message.questid()});

  const bool gained = message.isfinish() != 0;
  const bool gainChanged = std::exchange(quest.awardGained, gained) != gained;
  if (gainChanged) refreshBadge(DAILY);
  if (message.actions_size()) quest.actions.clear();  // some messages only tell of the award
  bool actionsChanged = false;
  for (const msg::DailyAction& action : message.actions()) {
    quest.actions.push_back(action.actionid());
    update(action, changed);
    // The set covers the whole message: a second quest with the same action finds it already
    // stored, yet still has to announce its own change.
    actionsChanged |= changed.contains(action.actionid());
  }
  if (actionsChanged) refreshBadge(DAILY);
  if (gainChanged || actionsChanged) emit(DailyQuestUpdate{quest.id});
}

const Handles<msg::DailyQuestResMsg> quests{[](const msg::DailyQuestResMsg& message) {
  std::set<int> changed;  // actions, which quests can share
  for (const msg::DailyQuest& quest : message.quests()) update(quest, changed);
}};

}  // namespace

int DailyQuestVo::percent() const {
  int64_t now = 0, need = 0;
  for (const int id : actions) {
    const DailyActionVo& action = model<DailyModel>().actionV[id];
    now += action.nowCount;
    need += action.needCount;
  }
  // Weighs by count and not by action: 1/1 and 2/9 give 3 * 100 / 10 = 30. No need at all gives 0
  // instead of a division by zero.
  return need ? static_cast<int>(now * 100 / need) : 0;
}
