/*
 * Builds taps, holds, swipes and pans out of the touch reports of a node. A tap is judged at the
 * end from where and when the touch began; the others keep their progress between reports in state
 * that their handlers share. A swipe is a pan that remembers its latest movement.
 */
#include "engine/scene/Gestures.h"

#include "engine/scene/Stage.h"

namespace {

// What has gone from under the finger is not meant any more.
bool isTap(const Touch& touch, const TapRule& rule, const Node& node) {
  if (!node.shown()) return false;
  Point way = touch.at - touch.began;
  // A way of 25 by 25 is about 35 long and misses a limit of 30, but passes when each axis counts
  // for itself.
  float distance = rule.eachAxis ? std::max(std::abs(way.x), std::abs(way.y)) : way.length();
  if (distance >= rule.distance) return false;
  if (rule.time > 0ms && touch.time - touch.beganTime >= static_cast<double>(rule.time.count())) return false;
  return !rule.inside || node.extent().value_or(Rect{}).contains(touch.in(node));
}

bool isOver(const Touch& touch) { return touch.phase == Phase::Ended || touch.phase == Phase::Cancelled; }

}  // namespace

void onTap(const Owner& owner, Node& node, const TapRule& rule, std::function<void(Touch&)> tapped) {
  node.onTouch(owner, [&node, rule, tapped = std::move(tapped)](Touch& touch) {
    if (touch.phase == Phase::Ended && isTap(touch, rule, node)) tapped(touch);
  });
}

void onHold(Node& node, milliseconds time, std::function<void()> held) {
  constexpr float SLIP = 4;  // no finger rests quite still
  // The lease owns the timer: when the wait is reset or replaced, the timer set for it lapses.
  struct Wait {
    Wait(const Node& node, Point from) : lease(node), from(from) {}
    Lease lease;
    Point from;
  };
  auto wait = std::make_shared<std::optional<Wait>>();
  auto start = [&node, wait, time, held = Callback<>(node, std::move(held))](Point from) {
    wait->emplace(node, from);
    stage().clock().after((*wait)->lease, time, [wait, held] {
      // Emptied before the call, so that a finger still resting or moving afterwards does not
      // start a second wait; the next touch does.
      wait->reset();
      held();
    });
  };
  node.onTouch([wait, start](Touch& touch) {
    // Measured from where the present wait began. A finger that slips 5 units starts the full time
    // again from there, while small shifts add up until they pass the limit.
    bool slipped = *wait && (touch.at - (*wait)->from).length() > SLIP;
    if (isOver(touch)) {
      wait->reset();
    } else if (touch.phase == Phase::Began || slipped) {
      start(touch.at);
    }
  });
}

void onSwipe(Node& node, std::function<void(Point)> swiped) {
  auto last = std::make_shared<Point>();
  onPan(node, {.moved = [last](Point by) { *last = by; },
               .ended =
                   [last, swiped = std::move(swiped)](Touch& touch) {
                     // The pan tells a movement before the end, so one that comes with the lifting
                     // is the one reported. A cancelled touch is no swipe.
                     if (touch.phase == Phase::Ended) swiped(*last);
                   }});
}

void onPan(Node& node, Pan pan) {
  struct Progress {
    std::optional<int> finger;
    bool moving = false;
  };
  auto progress = std::make_shared<Progress>();
  node.onTouch([progress, pan = std::move(pan)](Touch& touch) {
    // The first finger is kept until it ends. Setting the whole progress also clears the movement
    // of the previous pan.
    if (touch.phase == Phase::Began && !progress->finger) *progress = {touch.finger};
    if (progress->finger != touch.finger) return;

    Point by = touch.at - touch.before;
    if (by != Point{}) {
      if (!std::exchange(progress->moving, true) && pan.started) pan.started();
      if (pan.moved) pan.moved(by);
    }
    if (!isOver(touch)) return;
    // Freed before the call, and also when nothing moved, so that the next finger can begin a pan.
    progress->finger.reset();
    if (progress->moving && pan.ended) pan.ended(touch);
  });
}
