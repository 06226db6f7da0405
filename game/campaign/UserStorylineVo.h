#pragma once

#include <vector>

// How far the player has come in the campaign.
struct UserStorylineVo {
  int storylineMapId = 0;
  int storylineNowPointId = 0;                // to be fought next, 0 when all is won
  std::vector<int> storylineOpenPointIdList;  // of that map, in the order in which they opened
  bool storylineOpenMovieFlag = false;        // the map's opening story is still to be shown

  // After a win. The points are those that it opened.
  void updateData(int mapId, int pointId, const std::vector<int>& openPoints = {});

  bool checkIfOpenPoint(int mapId, int pointId) const;
  bool checkIfCanBattlePoint(int mapId, int pointId) const;
};

struct UserStorylineDataChange {
  int oldMapId = -1;
  int oldPointId = -1;
  std::vector<int> openPointList;
};
struct UserStorylineFinishMap {  // the next map has been reached
  int oldMapId = -1;
  int oldPointId = -1;
};
