#pragma once

#include "game/campaign/InstanceDataMotor.h"
#include "game/ui/DragScrollSprite.h"

// The land of the map that InstanceDataMotor holds, with a figure and a bubble for each point. It shows at
// once; the figures follow as they are loaded. A tap on a point tells who stands there.
class InstanceMapView : public DragScrollSprite {
 public:
  static constexpr Size LAND{1440, 900};
  static std::string pictureOf(const std::string& mapRes);  // its name among the resources

  InstanceMapView();

  // Its bubble comes into the middle of the screen, as far as the land reaches.
  void moveToMapPoint(int pointId, bool glides = true);
};
