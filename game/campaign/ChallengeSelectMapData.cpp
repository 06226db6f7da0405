/*
 * Turns the player's level and progress into the rows of the map list, and picks the row to show
 * first.
 */
#include "game/campaign/ChallengeSelectMapData.h"

#include <algorithm>

#include "game/campaign/ChallengeModel.h"
#include "game/player/UserModel.h"

std::vector<ChallengeSelectMapData> listChallengeMaps() {
  const int level = user().level;
  const int own = model<UserModel>().userChallengeVo.challengeMapId;
  std::vector<ChallengeSelectMapData> rows;
  const ChallengeMapInfo* next = nullptr;
  for (const ChallengeMapInfo& map : table<ChallengeMapInfo>()) {
    if (map.openLv > level) {
      // Of the locked maps the one with the lowest level is kept, the first of them on a tie.
      if (!next || map.openLv < next->openLv) next = &map;
      continue;
    }
    const ChallengeMapValue* value = model<ChallengeModel>().getMapValue(map.mapId);
    const int left = value ? value->remainFightTime : 0;
    // Ids must rise with progress: on map 3, maps 1 and 2 are finished, 3 can be entered and 4
    // cannot yet.
    rows.push_back(
        {.mapInfo = &map, .remainFightTime = left, .ifFinish = map.mapId<own, .ifNoEnter = map.mapId> own});
  }
  // Added even if next is null, so the list is never empty. Six open maps make seven rows with
  // this one, which are then filled up to twelve.
  rows.push_back({.mapInfo = next, .ifNoEnter = true});
  while (rows.size() % CHALLENGES_PER_PAGE) rows.push_back({.ifNoEnter = true});
  return rows;
}

int rowToShow(const std::vector<ChallengeSelectMapData>& rows, std::optional<int> mapId) {
  int last = -1, own = -1;
  for (int place = 0; const ChallengeSelectMapData& row : rows) {
    // An empty mapId equals no id, so the search then runs through to the fallback.
    if (row.mapInfo && row.mapInfo->mapId == mapId) return place;
    if (row.ifFinish || !row.ifNoEnter) last = place;
    if (!row.ifFinish && !row.ifNoEnter) own = place;
    ++place;
  }
  return own == -1 ? last : own;
}
