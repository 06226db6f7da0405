#pragma once

#include "engine/controls/Scroller.h"
#include "game/activity/SemActivityModel.h"

// All that an activity which the server made up says of itself, and what it brings.
class SemActivityContentView : public Scroller {
 public:
  explicit SemActivityContentView(Size window);
  void show(const SemActivityVo& activity);  // as often as one likes: only what has changed is drawn anew

 private:
  void build();

  SemActivityVo shown_;
  Ref<Node> awards_;
};
