#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Node.h"

// Small panels that tell what the player touches:
//   toolTip(btn_train, tip<TxtTip>(lang("talisman_gemstone_1")), TipSide::Up);
// A tip is built anew each time it opens, and closes when its target leaves the stage. A target has one tip
// of each kind; setting it again replaces it.

using TipMaker = std::function<std::unique_ptr<Node>()>;

template <class Body, class... Data>
TipMaker tip(Data... data) {
  return [data...] { return std::make_unique<Body>(data...); };
}

enum class TipSide {
  Any,
  Up,
  Down,
  Right,
  AboveQuestion  // of a tap that also asks something: it stays, and leaves the middle to the box
};

// While a finger rests on the target or a mouse hovers over it: on that side of the target, or beside the
// pointer.
void toolTip(Node& target, TipMaker tip, TipSide side = TipSide::Any);
void removeToolTip(Node& target);

// From a tap on the target until the next touch anywhere: to the right of the target, or in the half of the
// screen away from the finger, at its middle or at that edge.
void toolTipTouch(Node& target, TipMaker tip, TipSide side = TipSide::Any);
void removeToolTipTouch(Node& target);
