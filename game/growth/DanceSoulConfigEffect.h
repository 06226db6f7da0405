#pragma once

#include <array>
#include <chrono>

#include "engine/render/Geometry.h"

// A curve from its first point to its last. The two between draw it to their side.
struct CubeBezier {
  std::array<Point, 4> points;

  Point getPos(float t) const;  // from 0 to 1
};

// How balls of light bring the war souls what they have gained: a curve to each, in the board's own places.
struct DanceSoulConfigEffect {
  static constexpr std::chrono::milliseconds PATH_TIME{1000}, TRACE_TIME{600};
  static constexpr float GAP = 0.07f;  // between two balls of the trace, on the curve
  static constexpr float START_SIZE = 0.7f, END_SIZE = 0.1f;

  std::array<CubeBezier, 8> curves = {{{{{{408, 415}, {94, 399}, {353, 155}, {118, 156}}}},
                                       {{{{408, 414}, {159, 422}, {382, 267}, {194, 276}}}},
                                       {{{{408, 414}, {186, 322}, {476, 241}, {280, 152}}}},
                                       {{{{408, 414}, {473, 354}, {281, 322}, {361, 273}}}},
                                       {{{{408, 414}, {282, 268}, {424, 258}, {452, 151}}}},
                                       {{{{408, 414}, {488, 389}, {385, 317}, {532, 276}}}},
                                       {{{{408, 414}, {438, 215}, {633, 320}, {621, 151}}}},
                                       {{{{408, 414}, {509, 222}, {611, 419}, {696, 274}}}}}};
};
