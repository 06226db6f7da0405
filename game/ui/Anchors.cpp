#include "game/ui/Anchors.h"

namespace {

// Which share of the room that the larger stage has more lies before it.
Point shareOf(Anchor anchor) {
  int place = static_cast<int>(anchor);  // row by row
  return {static_cast<float>(place % 3) / 2, static_cast<float>(place / 3) / 2};
}

}  // namespace

void anchor(Node& node, Anchor anchor) { anchorWithin(node, anchor, {}); }

void anchorWithin(Node& node, Anchor anchor, Size centred) {
  Point design = node.position(), share = shareOf(anchor);
  auto place = [&node, design, share, centred] {
    // The area begins where the centred one does, and ends there too.
    auto along = [](float design, float share, float stage, float base, float area) {
      float size = area > 0 ? std::min(area, stage) : stage;
      return std::round((stage - size) / 2 + design + (size - base) * share);
    };
    node.position(along(design.x, share.x, stage().width(), Stage::BASE_WIDTH, centred.width),
                  along(design.y, share.y, stage().height(), Stage::BASE_HEIGHT, centred.height));
  };
  place();
  stage().onResize(node, place);
}
