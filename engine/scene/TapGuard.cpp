#include "engine/scene/TapGuard.h"

#include <cmath>

#include "engine/scene/Stage.h"

namespace {

constexpr float REACH = 30;
bool isNear(Point one, Point other) { return std::hypot(one.x - other.x, one.y - other.y) < REACH; }

}  // namespace

void TapGuard::touch(int finger, Phase phase, Point at) {
  if (phase == Phase::Began) ignored_.erase(finger);  // it may have been lifted over another app
  if (phase == Phase::Began && isMeantForOther(at)) ignored_.insert(finger);
  if (ignored_.contains(finger)) {
    if (phase == Phase::Ended) ignored_.erase(finger);
    return;
  }
  if (phase == Phase::Began) {
    met_ = sightAt(at);
    at_ = at;
  }
  const bool isTap =
      phase == Phase::Ended && isNear(at, at_);  // and no swipe, after which a list has moved on
  if (isTap) ended_ = stage().steadyClock().now();
  stage().touch(finger, phase, at);
}

TapGuard::Sight TapGuard::sightAt(Point at) {
  Node* node = stage().hit(at);
  return node ? Sight{*node, std::string(node->name()), node->bounds(stage())} : Sight();
}

// What was only made anew, as the rows of a list are, is still the same to the player.
bool TapGuard::isMeantForOther(Point at) const {
  constexpr double QUICK = 300;
  if (stage().steadyClock().now() - ended_ > QUICK || !isNear(at, at_)) return false;
  const Sight now = sightAt(at);
  return now.node.get() != met_.node.get() && !(now.name == met_.name && now.place == met_.place);
}
