/*
 * Carries a value from one node to another beneath a finger. A node on the stage takes the touch
 * over, moves with it and looks up the place below at each report, telling places when they are
 * entered and left. The end of the touch, or the source's leaving, takes the node off, tells the
 * last place and then the source.
 */
#include "engine/scene/Drag.h"

#include "engine/scene/Stage.h"

namespace {

std::vector<std::shared_ptr<const AnyDrops>> places;

std::shared_ptr<const AnyDrops> placeAt(Point at, const std::type_info& type) {
  // From the innermost node outwards; a node that takes only other types is passed over in favour
  // of its parents. Of two entries for the same node and type the earlier wins.
  for (Node* node = stage().hit(at); node; node = node->parent())
    for (auto& place : places)
      if (place->target.get() == node && place->type == type) return place;
  return nullptr;
}

// What follows the finger, above all screens.
class Dragged : public Node {
 public:
  Dragged(Node& source, std::any value, std::function<void(bool)> done)
      : value_(std::move(value)), done_(source, std::move(done)) {
    // Otherwise the search for a place would hit the dragged picture itself.
    touchable(false);
    source.onLeft(*this, [this] { finish(false); });
    onTouch([this](Touch& touch) { follow(touch); });
  }

  void follow(const Touch& touch) {
    position(touch.at.x, touch.at.y);
    if (touch.phase == Phase::Cancelled) return finish(false);
    enter(placeAt(touch.at, value_.type()));
    if (touch.phase == Phase::Ended) finish(true);
  }

 private:
  void enter(std::shared_ptr<const AnyDrops> place) {
    // Entering is told once, not with each movement. Where there is no place, null comes in and
    // the old one is still told that it was left.
    if (place == place_) return;
    tell(&AnyDrops::left);
    place_ = std::move(place);
    tell(&AnyDrops::entered);
  }

  void finish(bool lifted) {
    // A finger lifted over no place, or over one whose target has gone, drops nothing, and the
    // source hears false.
    bool dropped = lifted && place_ && place_->target;
    remove();
    tell(dropped ? &AnyDrops::received : &AnyDrops::left);
    done_(dropped);
  }

  void tell(std::function<void(const std::any&)> AnyDrops::*what) {
    if (place_ && place_->target) guarded("drop", [&] { (*place_.*what)(value_); });
  }

  std::any value_;
  Callback<bool> done_;
  std::shared_ptr<const AnyDrops> place_;  // over which it is held
};

}  // namespace

void dragAny(Node& source, const Touch& touch, std::any value, std::unique_ptr<Node> picture,
             std::function<void(bool)> done) {
  Dragged& dragged = stage().add<Dragged>(source, std::move(value), std::move(done));
  dragged.adopt(std::move(picture));
  stage().takeOver(touch.finger, dragged);
  dragged.follow(touch);
}

void takeAnyDrops(AnyDrops drops) {
  // Places have no other way out of the list, so each new one clears away those whose nodes have
  // gone.
  std::erase_if(places, [](const auto& place) { return !place->target; });
  places.push_back(std::make_shared<const AnyDrops>(std::move(drops)));
}
