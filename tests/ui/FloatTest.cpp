/*
 * Ties a node to an edge or the middle of the screen with grabFloat(), widens the screen from 800
 * to 1000 and checks where the node has moved.
 */
#include "game/ui/UIFloatGrabber.h"

#include "tests/engine/OnStage.h"

namespace {

TEST_F(OnStage, aNodeKeepsItsPlaceOnAnyScreen) {
  constexpr Size CENTRED{800, 450};
  struct Case {
    FloatPlace place;
    Point at;
  };
  // The node is 100 by 40. A left of 0.25 is a share of the width and gives 250, while 1 means one
  // unit. A right of 10 gives 1000 - 100 - 10 = 890, or 990 by point, where the node's width does
  // not count. A centred area of 800 starts at (1000 - 800) / 2 = 100, so a left of 10 gives 110.
  const Case cases[] = {{{.left = 0.25f}, {250, 0}},
                        {{.left = 1}, {1, 0}},
                        {{.right = 10}, {890, 0}},
                        {{.right = 10, .byPoint = true}, {990, 0}},
                        {{.middleX = 0, .bottom = 0}, {450, 410}},
                        {{.middleY = 0.1f}, {0, 250}},
                        {{.left = 10, .top = 5, .centred = CENTRED}, {110, 5}},
                        {{.right = 10, .centred = CENTRED}, {790, 0}},
                        {{.middleX = 0, .centred = CENTRED}, {450, 0}}};
  for (const Case& each : cases) {
    stage.screen(800, 450);
    Node& node = stage.root().add<Fill>(100.f, 40.f);
    grabFloat(node, each.place);
    stage.screen(1000, 450);
    EXPECT_EQ(node.position(), each.at) << &each - cases;
    node.remove();
  }
}

}  // namespace
