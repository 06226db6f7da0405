/*
 * Opens and closes tip panels for two separate maps of targets, one for presses and hovering, one
 * for taps. Both are filled through set, which stores a Tip under its target's address and
 * attaches the listeners when the entry is new. A touch then reaches the entry, has its maker
 * build a fresh body and places the panel within the stage. The listeners hold references to map
 * entries, which std::map leaves where they are while others come and go; a container that moves
 * its elements would break them.
 */
#include "game/ui/ToolTip.h"

#include <map>

#include "engine/scene/Gestures.h"
#include "engine/scene/Mouse.h"
#include "engine/scene/Stage.h"
#include "game/ui/InReach.h"
#include "game/ui/Parts.h"

namespace {

constexpr float GAP = 10;     // from the pointer, the target or the edge of the screen
constexpr float TREMBLE = 4;  // of a finger that rests

struct Tip {
  explicit Tip(Node& target) : target(target), listening(target) {}

  Ref<Node> target;
  TipMaker make;
  TipSide side = TipSide::Any;
  Ref<Node> shown;
  Lease listening;
};

// The targets' addresses find their tips again; a target that has ended may have left its address to another.
using Tips = std::map<const Node*, Tip>;
Tips pressTips, tapTips;

void close(const Tip& tip) {
  if (tip.shown) tip.shown->remove();
}

void remove(Tips& tips, const Node& target) {
  auto known = tips.find(&target);
  if (known == tips.end()) return;
  close(known->second);
  tips.erase(known);
}

void set(Tips& tips, Node& target, TipMaker make, TipSide side, void (*watch)(Tip&)) {
  // Entries of ended targets go first. Otherwise a new node at an old address would count as known
  // and return below without listeners.
  std::erase_if(tips, [](const auto& each) { return !each.second.target; });
  auto [entry, isNew] = tips.try_emplace(&target, target);
  Tip& tip = entry->second;
  tip.make = std::move(make);
  tip.side = side;
  // Setting a tip again changes only its maker and side, and an open panel keeps its body until it
  // next opens. A second round of listeners would handle every touch twice.
  if (!isNew) return;
  // A screen that goes with its module has ended before what lies in it leaves: its own listeners are deaf.
  target.onLeft(stage(), [&tips, &target] {
    // Looked up anew by address, since the entry may have been removed by then and a reference to
    // it would dangle.
    if (const auto known = tips.find(&target); known != tips.end()) close(known->second);
  });
  watch(tip);
}

// The body is made first because the background takes its size, but it is adopted last so that it
// lies on top.
void open(Tip& tip) {
  std::unique_ptr<Node> body = tip.make();
  Node& shown = stage().add();
  shown.touchable(false);
  shown.adopt(makePicture("img_regank", "UIResCommon")).size(body->width(), body->height());
  shown.adopt(std::move(body));
  tip.shown = shown;
}

// Keeps the panel on the stage: 200 wide on a stage of 800, a corner at x 700 moves to 600. The
// inner max holds the upper limit at 0 for a panel larger than the stage, as std::clamp needs
// limits in order.
void place(Node& shown, Point corner) {
  shown.position(std::round(std::clamp(corner.x, 0.f, std::max(0.f, stage().width() - shown.width()))),
                 std::round(std::clamp(corner.y, 0.f, std::max(0.f, stage().height() - shown.height()))));
}

Point besidePointer(const Node& shown, Point at) {
  // On a stage 450 high with a panel of 100, a pointer at 350 would need 460, so the panel goes
  // above it, at 240.
  bool fitsBelow = at.y + GAP + shown.height() <= stage().height();
  return {at.x + GAP, fitsBelow ? at.y + GAP : at.y - GAP - shown.height()};
}

Point besideTarget(const Node& shown, const Rect& target, TipSide side) {
  float middle = target.center().x - shown.width() / 2;
  switch (side) {
    case TipSide::Up:
      return {middle, target.y - GAP - shown.height()};
    case TipSide::Down:
      return {middle, target.bottom() + GAP};
    default:
      return {target.right() + GAP, target.center().y - shown.height() / 2};
  }
}

// Where a tap opens a tip as well, a mouse has one already while it hovers, and its click changes nothing.
bool isClickToRead(const Touch& touch, const Node* target) {
  return touch.finger == MOUSE && touch.phase == Phase::Ended && pressTips.contains(target) &&
         tapTips.contains(target);
}

// Began and Hover open the panel or move the open one. A finger that has strayed less than TREMBLE
// from where it began changes nothing, so 3 keeps the panel and 4 closes it, as do the remaining
// phases.
void follow(Tip& tip, const Touch& touch) {
  bool opens = touch.phase == Phase::Began || touch.phase == Phase::Hover;
  bool rests = touch.phase == Phase::Stationary ||
               (touch.phase == Phase::Moved && (touch.at - touch.began).length() < TREMBLE);
  if (rests || isClickToRead(touch, tip.target.get())) return;
  if (!opens) return close(tip);
  if (!tip.shown) open(tip);
  Node& shown = *tip.shown;
  place(shown, tip.side == TipSide::Any ? besidePointer(shown, touch.at)
                                        : besideTarget(shown, tip.target->bounds(stage()), tip.side));
}

void openAwayFrom(Point finger, Tip& tip) {
  open(tip);
  Node& shown = *tip.shown;
  // The tap that opened the panel has begun already, so only a new touch closes it.
  stage().onTouch(shown, [&shown](const Touch& next) {
    if (next.phase == Phase::Began) shown.remove();
  });
  // Checked on each frame: the panel goes when its target has ended or can no longer be reached.
  // The lambda has its own copies of target and side, so it does not depend on the entry.
  shown.onFrame([&shown, target = tip.target, side = tip.side, finger] {
    const bool mayBeCovered = side == TipSide::AboveQuestion;  // others never lie on what has come up since
    if (!target || !(mayBeCovered || isInReach(*target, finger) || isInReach(*target))) shown.remove();
  });
  if (tip.side == TipSide::Right)
    return place(shown, besideTarget(shown, tip.target->bounds(stage()), tip.side));
  // On a stage of 800 × 450, a finger at x 500 puts the panel's middle at 200, and one at 300 puts
  // it at 600. A panel 100 high leaves a room of 350: Down gives a top of 340, and Any 175.
  float quarter = stage().width() / 4, room = stage().height() - shown.height();
  float middle = finger.x > 2 * quarter ? quarter : 3 * quarter;
  float top = tip.side == TipSide::AboveQuestion ? 0
              : tip.side == TipSide::Up          ? GAP
              : tip.side == TipSide::Down        ? room - GAP
                                                 : room / 2;
  place(shown, {middle - shown.width() / 2, top});
}

void watchPresses(Tip& tip) {
  tip.target->onTouch(tip.listening, [&tip](const Touch& touch) { follow(tip, touch); });
}

void watchTaps(Tip& tip) {
  onTap(tip.listening, *tip.target, {.distance = 40, .time = 1000ms, .inside = false},
        [&tip](const Touch& touch) {
          // An open panel is not doubled. The place where the finger came down decides the half of
          // the screen, not where it was lifted.
          if (!tip.shown && !isClickToRead(touch, tip.target.get())) openAwayFrom(touch.began, tip);
        });
}

}  // namespace

void toolTip(Node& target, TipMaker tip, TipSide side) {
  set(pressTips, target, std::move(tip), side, watchPresses);
}

void removeToolTip(Node& target) { remove(pressTips, target); }

void toolTipTouch(Node& target, TipMaker tip, TipSide side) {
  set(tapTips, target, std::move(tip), side, watchTaps);
}

void removeToolTipTouch(Node& target) { remove(tapTips, target); }
