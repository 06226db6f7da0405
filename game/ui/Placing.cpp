#include "game/ui/Placing.h"

#include <cmath>

void showIf(bool isThere, std::initializer_list<Node*> parts) {
  for (Node* part : parts) part->visible(isThere);
}

void centerAt(Node& node, Point middle) {
  const Point own = node.extent().value_or(Rect()).center();
  node.pivot(own.x, own.y);
  node.position(middle.x, middle.y);
  // With its corner on whole units, so that words and frames stay sharp.
  const Rect now = node.bounds();
  node.position(middle.x + std::round(now.x) - now.x, middle.y + std::round(now.y) - now.y);
}
