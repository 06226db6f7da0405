#pragma once

#include <string>
#include <vector>

#include "engine/render/Geometry.h"
#include "game/core/Model.h"
#include "game/core/Table.h"

// One of the large maps on which the player goes from point to point: a chapter of the storyline or a
// challenge.
struct InstanceMapData {
  int battleType = 0;  // BattleType::…
  int mapId = 0;
  std::string mapName, mapRes;
};

struct InstancePointData {
  int pointId = 0, mapId = 0;
  std::string pointName;
  int pointLevel = 0;   // of the enemies
  int unlockLevel = 0;  // of the player, 0 any
  std::string pointInfoIcon, modelRes;
  Point position;
  int face = 0, height = 0;
  std::string speakPopup;
  int awardId = 0;

  // These change while the player wins.
  bool ifVisible = false;  // its figure
  bool ifClick = false;    // by figure and bubble
  bool ifShowPop = false;  // what it says
};

template <class Row>
InstancePointData pointOf(const Row& row, int mapId) {
  const auto [x, y] = row.position;
  return {.pointId = row.pointId,
          .mapId = mapId,
          .pointName = row.pointName,
          .pointLevel = row.pointLevel,
          .unlockLevel = row.unlockLevel,
          .pointInfoIcon = row.pointInfoIcon,
          .modelRes = row.modelRes,
          .position = {static_cast<float>(x), static_cast<float>(y)},
          .face = row.face,
          .height = row.height,
          .speakPopup = row.speakPopup,
          .awardId = row.awardId};
}

struct InstancePointDataChange {
  int pointId;
};
struct MoveToCurrentNowPoint {  // the map shows it in its middle
  int pointId;
};

struct IsEnemyHeard {  // does an enemy of the map that is open say something there, on the stage?
  Rect place;
  mutable bool isTaken = false;
};

// The map that is open, or was the last one.
class InstanceDataMotor : public Model {
 public:
  void init(InstanceMapData map, std::vector<InstancePointData> points, int currentPointId);

  const InstanceMapData& mapData() const { return map; }
  const std::vector<InstancePointData>& pointsData() const { return points; }  // in the map's order
  const InstancePointData* getPointData(int pointId) const;

  int currentPointId = -1;  // to be fought next; -1: the map is finished

  // Its figure and its bubble follow: set(20003, &InstancePointData::ifClick, true). What is no point of the
  // map changes nothing.
  void set(int pointId, bool InstancePointData::*flag, bool value);

 private:
  InstanceMapData map;
  std::vector<InstancePointData> points;
};

// Opens a map with all its points, as their tables tell of them.
template <class PointRow, class MapRow>
void holdMap(int battleType, const MapRow& map) {
  std::vector<InstancePointData> points;
  for (const int id : map.allPoint)
    if (const PointRow* point = table<PointRow>().find(id)) points.push_back(pointOf(*point, map.mapId));
  model<InstanceDataMotor>().init({battleType, map.mapId, map.mapName, map.mapRes}, std::move(points), -1);
}
