/*
 * Tells whether a node can be touched by asking the stage what a point hits, and lets Enter press
 * a node under that same test.
 */
#include "game/ui/InReach.h"

#include "engine/scene/Stage.h"

bool isInReach(const Node& node, Point onStage) {
  if (!node.shown() || !Rect{0, 0, stage().width(), stage().height()}.contains(onStage)) return false;
  const Node* hit = stage().hit(onStage);
  return hit && node.holds(*hit);
}

bool isInReach(const Node& node) { return isInReach(node, node.bounds(stage()).center()); }

bool isShownIn(const Node& node, const Rect& place) {
  return node.shown() && !node.bounds(stage()).common(place).empty();
}

void onEnter(Node& node, std::function<void()> pressed) {
  stage().onKey(node, [&node, pressed = std::move(pressed)](const KeyPress& key) {
    // A key that is held down repeats, and without this check one long press would count many
    // times.
    if (key.key == Key::Enter && key.down && !key.repeated && isInReach(node)) pressed();
  });
}
