/*
 * Drags, glides and resizes a map of 1000 by 600 on a screen of 800 by 450 and checks which point
 * of it lies in the screen's upper left corner.
 */
#include "game/ui/DragScrollSprite.h"

#include "tests/engine/OnStage.h"

namespace {

class Map : public OnStage {
 protected:
  DragScrollSprite& map = stage.root().add<DragScrollSprite>(Size{1000, 600});
};

TEST_F(Map, itsEdgesStayOutsideTheScreen) {
  // The map starts in the middle: (1000 - 800) / 2 = 100 and (600 - 450) / 2 = 75.
  EXPECT_EQ(map.corner(), (Point{100, 75}));
  press({400, 200});
  move({405, 200});
  EXPECT_EQ(map.corner(), (Point{100, 75}));  // a finger that trembles
  // The way counts from the press, so 20 to the left and 10 up give 120 and 85.
  move({380, 190});
  EXPECT_EQ(map.corner(), (Point{120, 85}));
  move({-500, 900});
  // The corner may go from 0 to 200 across and from 0 to 150 down.
  EXPECT_EQ(map.corner(), (Point{200, 0}));
  lift({-500, 900});

  stage.screen(1200, 450);  // wider than the map
  // A map narrower than the screen is centred: (1000 - 1200) / 2 = -100.
  EXPECT_EQ(map.corner(), (Point{-100, 0}));
  map.moveTo({150, 60});
  EXPECT_EQ(map.corner(), (Point{-100, 60}));
  stage.screen(800, 450);
  EXPECT_EQ(map.corner(), (Point{150, 60})) << "what it could not show meanwhile is not forgotten";
}

TEST_F(Map, aDragTapsNothingThatLiesOnIt) {
  Phase last = Phase::Began;
  Node& house = map.add<Fill>(1000.f, 600.f);
  house.onTouch([&](Touch& touch) { last = touch.phase; });
  press({400, 200});
  move({400, 220});
  lift({400, 220});
  // Once the drag begins, the house loses the touch, so lifting the finger there is no tap.
  EXPECT_EQ(last, Phase::Cancelled);
}

TEST_F(Map, aGlideEndsWhereItCanAndTellsSo) {
  bool there = false;
  map.glideTo({900, 75}, 500ms, [&] { there = true; });
  // A drag during the glide does not stop it. The goal of 900 is cut to 200, the furthest the map
  // can go, and the callback still comes.
  press({400, 200});
  move({600, 200});
  lift({600, 200});
  stage.pass(600ms);
  EXPECT_TRUE(there);
  EXPECT_EQ(map.corner(), (Point{200, 75}));
}

}  // namespace
