/*
 * Centres nodes on a bare stage with centerAt and compares the bounds they then have.
 */
#include "game/ui/Placing.h"

#include "engine/scene/Image.h"
#include "tests/ui/OnMainView.h"

namespace {

TEST_F(OnMainView, aCentredNodeStaysThereWhileItTurnsAndGrows) {
  Node& group = stage.root().add();
  group.add<Fill>(31, 20).position(-40, 7);
  group.scale(2);
  centerAt(group, {100, 50});
  EXPECT_EQ(group.bounds(), (Rect{69, 30, 62, 40}));
  group.scale(3);
  EXPECT_EQ(group.bounds().center(), (Point{100, 50}));

  Node& words = stage.root().add<Fill>(31, 21);
  centerAt(words, {100, 50});
  // A node of 31 by 21 would begin at 84.5, 39.5, so both round up.
  EXPECT_EQ(words.bounds(), (Rect{85, 40, 31, 21})) << "on whole units";
}

}  // namespace
