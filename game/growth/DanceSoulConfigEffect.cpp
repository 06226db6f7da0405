/*
 * Blends the four points with the cubic Bézier weights, which at t = 0.5 are 1/8, 3/8, 3/8 and
 * 1/8.
 */
#include "game/growth/DanceSoulConfigEffect.h"

Point CubeBezier::getPos(float t) const {
  const float rest = 1 - t;
  return points[0] * (rest * rest * rest) + points[1] * (3 * t * rest * rest) +
         points[2] * (3 * t * t * rest) + points[3] * (t * t * t);
}
