/*
 * Keeps how each challenge map stands and announces changes. A complete list replaces all values
 * and emits MapValueDataChange, whereas updateData alters at most one map and emits
 * UserChallengeDataChange.
 */
#include "game/campaign/ChallengeModel.h"

#include <algorithm>

#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/UserChallengeVo.h"
#include "game/player/UserModel.h"

ChallengeModel::ChallengeModel() {
  // Only the flag falls: the old values can still be read until the next list replaces them.
  on<UserLoginDataOk>([this](auto&) { listed = false; });
}

const ChallengeMapValue* ChallengeModel::getMapValue(int mapId) const {
  const auto value = values.find(mapId);
  return value == values.end() ? nullptr : &value->second;
}

void ChallengeModel::setMapValueMap(std::map<int, ChallengeMapValue> all) {
  values = std::move(all);
  listed = true;
  emit(MapValueDataChange{});
}

void UserChallengeVo::updateData(int mapId, int pointId, int foughtMapId, int nextPointId,
                                 int remainFightTime, int morale) {
  challengeMapId = mapId;
  challengeNowPointId = pointId;
  // A foughtMapId of 0 leaves the map values alone. The value is stored before the event goes out,
  // so listeners already read the new state.
  if (foughtMapId) model<ChallengeModel>().setMapValue({foughtMapId, nextPointId, remainFightTime});
  model<UserModel>().updateMorale(morale);
  emit(UserChallengeDataChange{});
}

// Without the test of moraleMax, 0 of 0 would count as tired and as rested at once.
bool isTired() { return user().moraleMax && user().morale <= 0; }
bool isRested() { return user().moraleMax && user().morale >= user().moraleMax; }

std::vector<int> getMapAwardItemIdList(int mapId) {
  std::vector<int> ids;
  const ChallengeMapInfo* map = table<ChallengeMapInfo>().find(mapId);
  if (!map) return ids;
  for (const int pointId : map->allPoint) {
    const ChallengePointInfo* point = table<ChallengePointInfo>().find(pointId);
    if (!point) continue;
    // The order of first appearance is kept: points with 5, 7 and 7, 9 give 5, 7, 9.
    for (const ItemCount& item : point->itemIds)
      if (std::ranges::find(ids, item.id) == ids.end()) ids.push_back(item.id);
  }
  return ids;
}
