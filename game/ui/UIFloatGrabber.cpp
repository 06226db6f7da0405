/*
 * Positions a node by offsets from the edges or the middle of the screen, at once and again at
 * each resize. Both axes share the same arithmetic, and an axis without an offset keeps its
 * coordinate.
 */
#include "game/ui/UIFloatGrabber.h"

#include <cmath>

#include "engine/scene/Stage.h"

namespace {

struct Axis {
  std::optional<float> near, middle, far;
  float screen, size, centred;

  // Nothing when the axis is left as it is.
  std::optional<float> place() const {
    // A screen of 960 around an area of 800 gives 80, so a near offset of 10 lands at 90. A
    // smaller screen gives 0.
    float edge = centred > 0 ? std::max(0.f, std::floor((screen - centred) / 2)) : 0;
    if (near) return units(*near) + edge;
    if (far) return screen - size - units(*far) - edge;
    if (middle) return std::trunc((screen - size) / 2) + units(*middle);
    return {};
  }
  // On a screen of 800, 0.5 becomes 400 and -0.1 becomes -80, while 10 stays 10.
  float units(float offset) const { return std::trunc(std::abs(offset) < 1 ? offset * screen : offset); }
};

}  // namespace

void grabFloat(Node& node, const FloatPlace& place) {
  auto put = [&node, place] {
    Size size = place.byPoint ? Size{} : Size{std::trunc(node.width()), std::trunc(node.height())};
    Axis x{place.left, place.middleX, place.right, stage().width(), size.width, place.centred.width};
    Axis y{place.top, place.middleY, place.bottom, stage().height(), size.height, place.centred.height};
    node.position(x.place().value_or(node.x()), y.place().value_or(node.y()));
  };
  put();
  stage().onResize(node, put);
}
