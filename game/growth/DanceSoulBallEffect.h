#pragma once

#include "engine/scene/Clip.h"
#include "game/growth/DanceSoulConfigEffect.h"

// A ball of light that flies along a curve and leaves a trace of smaller ones.
class DanceSoulBallEffect : public Node {
 public:
  static constexpr auto CLIP = "SKTWuHunGuangQiu";

  DanceSoulBallEffect(const CubeBezier& path, std::function<void()> landed);

 private:
  void fly(float t);
  void leaveTrace(Point at);

  const CubeBezier path_;
  Clip& ball_;
  float traced_ = 0;
};
