#pragma once

#include "game/economy/ProduceModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/View.h"

// What stands above a building: that it sleeps, or what it has ready. While it works there is nothing.
class BuildingStateView : public View {
  static constexpr auto UI_NAME = "UIBuildingState";
  ELEMENT(Node, img_kongxianzhongzi);
  ELEMENT(Node, img_kehuoquzi);
  ELEMENT(Clip, mov_kxz);
  ELEMENT(Node, con_icon);

 public:
  explicit BuildingStateView(int building);

  void show(ProductVo::State state);
};
