/*
 * Drives both kinds of tips with touches on one target and reads what lies on the stage beside the
 * root. toolTip opens while a finger rests on the target or the mouse is over it; toolTipTouch
 * opens by a tap and stays until the next touch. The maker runs anew when a tip opens, so built
 * counts the openings.
 */
#include "game/ui/ToolTip.h"

#include "engine/scene/Mouse.h"
#include "tests/ui/OnMainView.h"

namespace {

// The target covers x 600 to 700 and y 100 to 150, and a counted tip is 120 by 30; the expected
// places follow from these.
class ToolTips : public OnMainView {
 protected:
  ToolTips() { target.position(600, 100); }

  // What lies on the stage above the screens.
  const Node* shown() { return stage.children() > 1 ? &stage.child(1) : nullptr; }
  TipMaker counted() {
    return [this] {
      ++built;
      return std::make_unique<Fill>(120, 30);
    };
  }

  Node& target = stage.root().add<Fill>(100.f, 50.f);
  int built = 0;
};

TEST_F(ToolTips, aPressTipStaysWhileTheFingerRests) {
  toolTip(target, counted());
  stage.touch(0, Phase::Began, {620, 120});
  ASSERT_TRUE(shown());
  // 10 units to the right of the finger and 10 below it.
  EXPECT_EQ(shown()->position(), (Point{630, 130}));
  stage.pass(500ms);
  EXPECT_TRUE(shown());
  stage.touch(0, Phase::Moved, {640, 120});
  EXPECT_FALSE(shown());
  stage.touch(0, Phase::Ended, {640, 120});
  EXPECT_EQ(built, 1);
}

TEST_F(ToolTips, aPressTipFollowsTheMouse) {
  toolTip(target, counted());
  stage.touch(0, Phase::Hover, {620, 120});
  stage.touch(0, Phase::Hover, {690, 140});
  ASSERT_TRUE(shown());
  // 700 would be 10 beside the mouse, but 700 + 120 passes the stage's width of 800, so x is 800 -
  // 120.
  EXPECT_EQ(shown()->position(), (Point{680, 150}));  // inside the stage
  stage.touch(0, Phase::Hover, {500, 140});
  EXPECT_FALSE(shown());
}

TEST_F(ToolTips, aPressTipStandsAtTheSideThatItWasGiven) {
  toolTip(target, counted(), TipSide::Up);
  stage.touch(0, Phase::Began, {620, 120});
  ASSERT_TRUE(shown());
  // Centred over the target, 650 - 60, and 10 above it, 100 - 10 - 30.
  EXPECT_EQ(shown()->position(), (Point{590, 60}));
  target.remove();
  EXPECT_FALSE(shown());
}

TEST_F(ToolTips, aTipGoesWithItsScreen) {
  Node& screen = stage.root().add();
  target.moveTo(screen);
  screen.onLeft(stage, [&] { screen.remove(); });  // as a module does
  toolTip(target, counted());
  stage.touch(0, Phase::Began, {620, 120});
  ASSERT_TRUE(shown());
  screen.remove();
  EXPECT_FALSE(shown());
}

TEST_F(ToolTips, aTapTipStaysUntilTheNextTouch) {
  toolTipTouch(target, counted(), TipSide::Up);
  tap({620, 120});
  ASSERT_TRUE(shown());
  // The left half is 400 wide: (400 - 120) / 2 = 140.
  EXPECT_EQ(shown()->position(), (Point{140, 10}));  // the half away from the finger
  stage.pass(5s);
  EXPECT_TRUE(shown());
  tap({10, 400});
  EXPECT_FALSE(shown());

  tap({620, 120});
  tap({620, 120});  // closes it and opens another
  EXPECT_TRUE(shown());
  // One opening before, and two from this pair of taps.
  EXPECT_EQ(built, 3);

  removeToolTipTouch(target);
  EXPECT_FALSE(shown());
  tap({620, 120});
  EXPECT_FALSE(shown());
}

TEST_F(ToolTips, aMouseReadsOneTipUntilItLeaves) {
  toolTip(target, counted());
  toolTipTouch(target, counted());
  stage.touch(MOUSE, Phase::Hover, {620, 120});
  for (const Phase phase : {Phase::Began, Phase::Ended, Phase::Hover}) {
    stage.touch(MOUSE, phase, {620, 120});
    EXPECT_EQ(stage.children(), 2) << "the screens, and one tip";
  }
  stage.touch(MOUSE, Phase::Hover, {10, 400});
  EXPECT_FALSE(shown());
  tap({620, 120});
  EXPECT_TRUE(shown()) << "a finger has nothing to hover with";
}

TEST_F(ToolTips, aTapTipStandsToTheRightWhereItIsToldTo) {
  target.position(100, 100);
  toolTipTouch(target, counted(), TipSide::Right);
  tap({120, 120});
  ASSERT_TRUE(shown());
  EXPECT_EQ(shown()->position(), (Point{210, 110}));
}

TEST_F(ToolTips, aTapTipMakesRoomForWhatComesOverItsTarget) {
  toolTipTouch(target, counted());
  tap({620, 120});
  ASSERT_TRUE(shown());
  stage.root().add<Fill>(stage.width(), stage.height());
  stage.step();
  EXPECT_FALSE(shown());
}

TEST_F(ToolTips, aLongTouchOrADragIsNoTap) {
  toolTipTouch(target, counted());
  stage.touch(0, Phase::Began, {620, 120});
  stage.pass(1100ms);
  stage.touch(0, Phase::Ended, {620, 120});
  stage.touch(0, Phase::Began, {620, 120});
  // 45 units, which still end on the target.
  stage.touch(0, Phase::Ended, {665, 120});
  EXPECT_EQ(built, 0);
}

TEST_F(ToolTips, aTipSetAnewWhileATouchEndsStillOpens) {
  target.onTouch([&](Touch& touch) {
    // Replaces the maker while the touch is being handled. Only the new one counts in built, so 1
    // means that it opened, not the plain Fill.
    if (touch.phase == Phase::Ended) toolTipTouch(target, counted());
  });
  toolTipTouch(target, tip<Fill>(10.f, 10.f));
  tap({620, 120});
  EXPECT_EQ(built, 1);
}

}  // namespace
