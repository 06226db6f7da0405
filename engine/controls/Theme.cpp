/*
 * Fills the theme with plain defaults, mostly functions that build new parts at each call, so that
 * no two controls share a node. theme() hands out one instance, made at its first call.
 */
#include "engine/controls/Theme.h"

#include "engine/controls/Plate.h"
#include "engine/scene/Image.h"

namespace {

std::unique_ptr<Node> plainTick() {
  auto tick = std::make_unique<Node>();
  tick->add<Line>(Point{2, 8}, Point{7, 13}, 3.f, PLATE_EDGE);
  tick->add<Line>(Point{7, 13}, Point{14, 4}, 3.f, PLATE_EDGE);
  return tick;
}

}  // namespace

Theme::Theme()
    : click([] {}),
      thinThumb([] { return std::make_unique<Fill>(3.f, 20.f, PLATE_EDGE); }),
      fullBar([] { return ScrollBarParts(); }),
      tickFrame([] { return std::make_unique<Plate>(20.f, 20.f); }),
      tick(plainTick) {}

Theme& theme() {
  static Theme theme;
  return theme;
}
