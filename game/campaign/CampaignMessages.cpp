#include "game/battle/FightModel.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/InstanceModel.h"
#include "game/hero/HeroModel.h"
#include "game/net/Handles.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"

namespace {

// Not every server tells it before the reward, which he may have taken by now.
Sequence leadOnWithoutReward() {
  constexpr milliseconds A_MOMENT = 100ms;  // in which it would follow
  co_await pause(A_MOMENT);
  co_await untilNoFight();
  co_await untilClosed(REWARD);
  model<InstanceModel>().applyNextNodes();
}

// The player's new place on the map waits until he takes his reward. One that waits already comes first: it
// opened points of its own.
const Handles<msg::NextNodesResMsg> nextNodes{[](const msg::NextNodesResMsg& message) {
  InstanceModel& instance = model<InstanceModel>();
  instance.applyNextNodes();
  instance.nextNodes = message;
  play(mainView(), leadOnWithoutReward());
}};

const Handles<msg::StorylineAwardResMsg> won{[](const msg::StorylineAwardResMsg& message) {
  for (const int hero : message.heros()) emit(HeroGranted{hero});
  for (const msg::ItemInfoResMsg& item : message.items()) handle(item);
}};

// Maps that the server leaves out are as yet untouched. A win whose reward still waits was earlier, perhaps
// before midnight.
const Handles<msg::ChallengeListResMsg> challenges{[](const msg::ChallengeListResMsg& message) {
  std::map<int, ChallengeMapValue> values;
  for (const ChallengeMapInfo& map : table<ChallengeMapInfo>()) values[map.mapId] = {.mapId = map.mapId};
  for (const msg::ChallengeInfo& map : message.list())
    values[map.chapterid()] = {map.chapterid(), map.nodeid(), map.lefttimes()};
  if (auto& won = model<InstanceModel>().nextNodes) won->clear_rechapterid();
  model<ChallengeModel>().setMapValueMap(std::move(values));
}};

}  // namespace
