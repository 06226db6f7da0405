#pragma once

#include <chrono>

#include "engine/scene/Node.h"

// What a finger does on one node. Several gestures on it are told in the order in which they were asked
// for.

// Which touches count as a tap: the screens differ.
struct TapRule {
  float distance = 30;      // ends less than this far from where it began
  bool eachAxis = false;    // measured on each axis for itself, not straight
  milliseconds time = 0ms;  // and less than this long after; 0: however long it took
  bool inside = true;       // and on the node
};
void onTap(const Owner& owner, Node& node, const TapRule& rule, std::function<void(Touch&)> tapped);
inline void onTap(Node& node, const TapRule& rule, std::function<void(Touch&)> tapped) {
  onTap(node, node, rule, std::move(tapped));
}
inline void onTap(Node& node, std::function<void(Touch&)> tapped) { onTap(node, {}, std::move(tapped)); }

// A finger has rested that long: a slow scroll is none of it.
void onHold(Node& node, milliseconds time, std::function<void()> held);

// A finger that moved was lifted. Told is its last movement.
void onSwipe(Node& node, std::function<void(Point by)> swiped);

// A finger that moves, from its first movement on. A second finger changes nothing.
struct Pan {
  std::function<void()> started;
  std::function<void(Point by)> moved;  // since it was last told
  std::function<void(Touch&)> ended;    // lifted, or taken over
};
void onPan(Node& node, Pan pan);
