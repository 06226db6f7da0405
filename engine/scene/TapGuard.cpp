#include "engine/scene/TapGuard.h"

#include <cmath>
#include <utility>

#include "engine/scene/Stage.h"

namespace {

constexpr float REACH = 30;
bool isNear(Point one, Point other) { return std::hypot(one.x - other.x, one.y - other.y) < REACH; }

std::string fullName(const Node& innermost) {
  std::string name;
  for (const Node* node = &innermost; node; node = node->parent()) name += node->name() + '/';
  return name;
}

}  // namespace

void TapGuard::touch(int finger, Phase phase, Point at) {
  if (phase == Phase::Began) ignored_.erase(finger);  // it may have been lifted over another app
  // No finger rests quite still. One that is not heard of any more was lifted, and its end is lost.
  constexpr double LOST = 5000;
  const double now = stage().steadyClock().now();
  if (phase == Phase::Began && resting_ && now - heard_ > LOST) letGo();
  const bool isSecond = resting_ && resting_ != finger;
  if (phase == Phase::Began && (isSecond || isMeantForOther(at))) ignored_.insert(finger);
  if (ignored_.contains(finger)) {
    if (phase == Phase::Ended) ignored_.erase(finger);
    return;
  }
  if (phase == Phase::Began) {
    resting_ = finger;
    met_ = seen_ = sightAt(at);
    at_ = at;
  }
  if (resting_ == finger) heard_ = now;
  if (resting_ == finger && (phase == Phase::Ended || phase == Phase::Cancelled)) resting_.reset();
  const bool isTap =
      phase == Phase::Ended && isNear(at, at_);  // and no swipe, after which a list has moved on
  if (isTap) ended_ = now;
  const bool isOther = isTap && met_.node && fullName(*met_.node) != met_.name;
  stage().touch(finger, isOther ? Phase::Cancelled : phase, at);
}

void TapGuard::letGo() {
  if (resting_) touch(*resting_, Phase::Cancelled, at_);
}

void TapGuard::drawn() {
  if (!isRecent()) return;
  Sight sight = sightAt(at_);
  if (sight.isSameAs(seen_)) return;
  seen_ = std::move(sight);
  seenSince_ = stage().steadyClock().now();
}

TapGuard::Sight TapGuard::sightAt(Point at) {
  Node* node = stage().hit(at);
  return node ? Sight{*node, fullName(*node), node->bounds(stage())} : Sight();
}

bool TapGuard::Sight::isSameAs(const Sight& other) const {
  return name == other.name && (node.get() == other.node.get() || place == other.place);
}

// What a tap brings up can wait for an answer, or for a slow step.
bool TapGuard::isRecent() const {
  constexpr double ANSWERED = 1500;
  return stage().steadyClock().now() - ended_ < ANSWERED;
}

bool TapGuard::isMeantForOther(Point at) const {
  constexpr double TWICE = 250, SEEN = 150;  // whoever buys one thing after the other is no slower
  if (!isRecent() || !isNear(at, at_)) return false;
  const Sight sight = sightAt(at);
  if (sight.isSameAs(met_)) return false;
  const double now = stage().steadyClock().now();
  return !sightAt(at_).isSameAs(seen_) || now - ended_ < TWICE || now - seenSince_ < SEEN;
}
