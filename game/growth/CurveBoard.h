#pragma once

#include "engine/scene/Node.h"
#include "game/growth/DanceSoulConfigEffect.h"

// For whoever shapes the flights: lies on the board and lets him drag a curve's points. What flies next
// follows the new curve. Nothing in the game opens it.
class CurveBoard : public Node {
 public:
  explicit CurveBoard(CubeBezier& curve);

 private:
  void drawCurve();

  CubeBezier& curve_;
  Node& lines_ = add();
};
