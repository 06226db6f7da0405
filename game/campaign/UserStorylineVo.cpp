/*
 * Moves the campaign on after a win and answers which points are open and which may be fought.
 * updateData() writes map, point and list before it emits, so a listener finds the new standing,
 * while the change carries the old one.
 */
#include "game/campaign/UserStorylineVo.h"

#include <algorithm>

#include "engine/Events.h"

void UserStorylineVo::updateData(int mapId, int pointId, const std::vector<int>& openPoints) {
  const UserStorylineDataChange change{storylineMapId, storylineNowPointId, openPoints};
  const bool isNewMap = mapId != storylineMapId;
  if (isNewMap) {
    storylineOpenMovieFlag = true;
    storylineOpenPointIdList.clear();
    if (openPoints.empty()) storylineOpenPointIdList = {pointId};
  }
  storylineOpenPointIdList.insert(storylineOpenPointIdList.end(), openPoints.begin(), openPoints.end());
  storylineMapId = mapId;
  storylineNowPointId = pointId;
  emit(change);
  if (isNewMap) emit(UserStorylineFinishMap{change.oldMapId, change.oldPointId});
}

bool UserStorylineVo::checkIfOpenPoint(int mapId, int pointId) const {
  // Earlier maps are wholly open and later ones closed. A current point of 0 opens the whole
  // current map as well.
  if (mapId != storylineMapId || !storylineNowPointId) return mapId <= storylineMapId;
  return std::ranges::find(storylineOpenPointIdList, pointId) != storylineOpenPointIdList.end();
}

bool UserStorylineVo::checkIfCanBattlePoint(int mapId, int pointId) const {
  if (!checkIfOpenPoint(mapId, pointId)) return false;
  if (mapId != storylineMapId || !storylineNowPointId) return true;
  const auto& open = storylineOpenPointIdList;
  const auto now = std::ranges::find(open, storylineNowPointId);
  // The point must have opened no later than the current one: with {3, 5, 4} and 5 as current, 3
  // and 5 pass and 4 does not.
  return now != open.end() && std::ranges::find(open, pointId) <= now;
}
