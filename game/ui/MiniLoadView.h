#pragma once

#include "engine/scene/Stage.h"
#include "game/ui/View.h"

// The small box with the running figure that stands while something loads.
class MiniLoadView : public View {
  static constexpr auto UI_NAME = "UIMiniLoad";
  ELEMENT(Clip, mov_loading);

 public:
  explicit MiniLoadView(milliseconds delay = 0ms);  // until it can be seen
};
