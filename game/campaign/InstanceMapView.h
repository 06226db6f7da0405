#pragma once

#include "game/campaign/InstanceDataMotor.h"
#include "game/ui/DragScrollSprite.h"

// Its name among the resources.
std::string landPicture(const std::string& mapRes);

// The land of the map that InstanceDataMotor holds, with a figure and a bubble for each point. It shows at
// once; the figures follow as they are loaded. A tap on a point tells who stands there.
class InstanceMapView : public DragScrollSprite {
 public:
  static constexpr Size LAND{1440, 900};

  InstanceMapView();

  // Its bubble comes into the middle of the screen, as far as the land reaches.
  void moveToMapPoint(int pointId, bool glides = true);

  const Node& callOf(int pointId) const;  // the bubble

 private:
  Node& bubbles_ = add();
};

// What the module of such a map takes, and what it shows of it.
template <class MapRow>
bool isMap(int mapId) {
  return table<MapRow>().find(mapId) != nullptr;
}
template <class MapRow>
std::vector<std::string> landOf(int mapId) {
  return {landPicture(table<MapRow>().find(mapId)->mapRes)};
}
