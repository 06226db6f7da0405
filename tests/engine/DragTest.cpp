/*
 * Carries values from a cell to targets and checks who hears what, and in which order. A move on
 * the cell starts a drag, which takes the touch from the cell and puts an icon at the finger. A
 * target hears only of values whose type it takes. Everyone writes into one string, which take
 * empties between the steps.
 */
#include "engine/scene/Drag.h"

#include "tests/engine/OnStage.h"

namespace {

struct Sword {
  int id = 7;
};
struct Skill {};

// A bag with two cells, and a hero's row beside it. Everything notes what it hears.
struct Drags : OnStage {
  // The order of these members matters: cell is put into bag, and slot into row.
  Node& bag = stage.root().add();
  Node& cell = put(bag, {0, 0, 100, 100});
  Node& row = put(stage.root(), {200, 0, 200, 100});
  Node& slot = put(row, {0, 0, 50, 50});
  std::string heard;

  static Node& put(Node& parent, const Rect& at) {
    Node& node = parent.add<Fill>(at.width, at.height);
    node.position(at.x, at.y);
    return node;
  }

  Drags() {
    cell.onTouch([this](Touch& touch) {
      if (touch.phase == Phase::Cancelled) heard += "cancelled ";
      if (touch.phase == Phase::Ended) heard += "ended ";
      // The first move starts the drag. From then on the touch is cancelled for the cell, so no
      // second drag begins.
      if (touch.phase == Phase::Moved) carry(touch, Sword{});
    });
    note<Sword>(cell, "cell");
    note<Sword>(row, "row");
    note<Skill>(slot, "slot");
  }

  template <class Value>
  void carry(const Touch& touch, const Value& value) {
    auto icon = std::make_unique<Fill>(55, 55);
    icon->position(-25, -50);
    drag(cell, touch, value, std::move(icon),
         [this](bool dropped) { heard += dropped ? "dropped " : "back "; });
  }

  template <class Value>
  void note(Node& node, const std::string& name) {
    // The name is captured by value because the handlers outlive this call.
    takeDrops<Value>(node, {.received = [=, this](const Value&) { heard += name + " received "; },
                            .entered = [=, this](const Value&) { heard += name + " entered "; },
                            .left = [=, this](const Value&) { heard += name + " left "; }});
  }
  std::string take() { return std::exchange(heard, ""); }
};

TEST_F(Drags, theTargetReceivesBeforeTheSourceLearns) {
  press({50, 50});
  move({60, 50});
  EXPECT_EQ(take(), "cancelled cell entered ");
  Node& icon = stage.child(stage.children() - 1);
  // The icon keeps its offset of (-25, -50) from the finger: (60, 50) gives (35, 0).
  EXPECT_EQ(icon.bounds(), (Rect{35, 0, 55, 55}));

  move({150, 50});
  move({210, 10});  // the slot in the row takes other things
  EXPECT_EQ(take(), "cell left row entered ");
  EXPECT_EQ(icon.bounds().x, 185);
  lift({220, 10});
  EXPECT_EQ(take(), "row received dropped ");
  EXPECT_TRUE(icon.ended());
}

TEST_F(Drags, aDropBesideEveryTargetGoesBack) {
  press({50, 50});
  move({60, 50});
  take();
  lift({150, 50});
  EXPECT_EQ(take(), "cell left back ");
}

TEST_F(Drags, aDragEndsWithItsSource) {
  press({50, 50});
  // The slot ends at y = 50, so only the row lies under the finger.
  move({210, 60});
  take();
  bag.remove();
  EXPECT_EQ(take(), "row left back ");
  // Only the root is left; the icon beside it went with the drag.
  EXPECT_EQ(stage.children(), 1);
  lift({210, 60});
  EXPECT_EQ(take(), "");
}

TEST_F(Drags, aTargetMayFailOrGo) {
  Node& heap = put(stage.root(), {500, 0, 100, 100});
  takeDrops<Sword>(heap, {.received = [&](const Sword& sword) {
                     EXPECT_EQ(sword.id, 7);
                     throw std::runtime_error("a fault in a target");
                   }});
  press({50, 50});
  move({550, 50});
  take();
  lift({550, 50});
  // The exception does not come out of the lift, and the source still learns of the drop.
  EXPECT_EQ(take(), "dropped ");

  press({50, 50});
  move({210, 60});
  take();
  row.remove();
  lift({210, 60});
  // The removed row hears no more, and the source gets its value back.
  EXPECT_EQ(take(), "back ");
}

}  // namespace
