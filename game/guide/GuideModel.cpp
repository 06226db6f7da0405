/*
 * Holds the tutorial's tasks and judges how far each has come. Every GuideResMsg replaces the
 * whole list through setGuidArr, which then tells listeners what has just finished. Nothing about
 * progress is stored beside the list: isComplete works it out anew from the entry, its GuidInfo
 * row and the requests on their way.
 */
#include "game/guide/GuideModel.h"

#include <algorithm>

#include "game/guide/GuidInfo.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/net/Notes.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

namespace {

const Handles<msg::GuideResMsg> tutorial{[](const msg::GuideResMsg& message) {
  std::vector<GuidVo> quests;
  for (const msg::Quest& quest : message.quests())
    quests.push_back({quest.questid(), quest.actionid(), quest.nowcount()});
  model<GuideModel>().setGuidArr(std::move(quests));
}};

}  // namespace

// Searches from the back, so the later of two entries with the same actionId wins. The pointer
// leads into quests and is dead after the next setGuidArr.
const GuidVo* GuideModel::getGuid(int actionId) const {
  const auto latest = std::find_if(quests.rbegin(), quests.rend(),
                                   [actionId](const GuidVo& quest) { return quest.actionId == actionId; });
  return latest == quests.rend() ? nullptr : &*latest;
}

std::vector<GuidVo> GuideModel::getAwardGuid() const {
  std::vector<GuidVo> rewarded;
  std::ranges::copy_if(quests, std::back_inserter(rewarded), [](const GuidVo& quest) {
    const GuidInfo* info = table<GuidInfo>().find(quest.questId);
    return info && info->awardId;
  });
  return rewarded;
}

GuideModel::State GuideModel::isComplete(int actionId) const {
  const GuidVo* quest = getGuid(actionId);
  const GuidInfo* info = quest ? table<GuidInfo>().find(actionId) : nullptr;
  if (!info) return None;
  const bool isDone = quest->nowCount >= info->count || isOnItsWay(request(Ask::GuideStepDone, {actionId}));
  return isDone ? Done : Running;
}

// The running tasks must be noted before the list is replaced, since isRunning reads it. With a
// count of 3, a task that goes from 2 steps to 3 is reported; one that is absent from the new list
// turns to None and is not.
void GuideModel::setGuidArr(std::vector<GuidVo> list) {
  std::vector<int> running;
  for (const GuidVo& quest : quests)
    if (isRunning(quest.actionId)) running.push_back(quest.actionId);
  quests = std::move(list);
  std::erase_if(running, [this](int task) { return isComplete(task) != Done; });
  emit(GuidListChanged{std::move(running)});
}
