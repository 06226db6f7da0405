/*
 * Plays fingers, wheel and bar on a scroller and checks where its content comes to rest. The
 * window is 100 units square over content 1000 high, so at rest the offset lies between 0 and 900
 * unless a test changes the content. drag() leaves the finger down: whether a test then lifts it
 * at once or lets time pass decides if the content is thrown or stays. Buttons inside count their
 * taps to show which touches the scroller takes for itself.
 */
#include "engine/controls/Scroller.h"

#include "engine/controls/Button.h"
#include "tests/engine/OnStage.h"

namespace {

class ScrollerTest : public Drawn {
 protected:
  ScrollerTest() {
    scroller.size(100, 100);
    scroller.content().add<Fill>(100.f, 1000.f, 0x0000FF);
  }
  // One stage step follows each move, so more steps over the same way make a slower finger. The
  // caller must lift it.
  void drag(Point from, Point to, int steps) {
    press(from);
    for (int i = 1; i <= steps; ++i) {
      move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
      stage.step();
    }
  }
  float y() { return scroller.scrolled().y; }

  Scroller& scroller = stage.root().add<Scroller>();
};

TEST_F(ScrollerTest, scrollingNeverPressesTheButtonItBeganOn) {
  Button& button = scroller.content().add<Button>("领取");
  int taps = 0;
  button.onTap([&] { ++taps; });
  for (int steps : {1, 100}) {  // however slow
    drag({10, 10}, {10, -20}, steps);
    // Lifted back over the button, this would be a tap had the drag not taken the touch from it.
    lift({10, 10});
    EXPECT_GT(y(), 10) << steps;
    scroller.scrollTo({});
    stage.step();
  }
  EXPECT_EQ(taps, 0);
  press({10, 10});
  // 3 across and 4 down is 5 units away, still a tap and not yet a scroll.
  move({13, 14});  // a finger is never quite still
  lift({13, 14});
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(y(), 0);
}

TEST_F(ScrollerTest, aThrowGoesOnAndComesToRestOnAWholeUnit) {
  drag({50, 90}, {50, 30}, 4);
  lift({50, 30});
  float thrown = y();
  stage.pass(3s);
  EXPECT_GT(y(), thrown + 50);
  EXPECT_EQ(y(), std::round(y()));
  float rest = y();
  stage.pass(1s);
  EXPECT_EQ(y(), rest);
}

TEST_F(ScrollerTest, aRestingFingerThrowsNothing) {
  drag({50, 90}, {50, 30}, 4);
  // The finger stays down while time passes, so the speed of the drag is forgotten before the
  // lift.
  stage.pass(300ms);
  float held = y();
  lift({50, 30});
  stage.pass(1s);
  EXPECT_NEAR(y(), held, 1);
}

TEST_F(ScrollerTest, comesBackFromBeyondItsEdges) {
  drag({50, 10}, {50, 90}, 4);
  EXPECT_LT(y(), -10);
  lift({50, 90});
  stage.pass(2s);
  EXPECT_EQ(y(), 0);

  scroller.scrollTo(scroller.farthest());
  EXPECT_EQ(y(), 900);
  drag({50, 90}, {50, 10}, 4);
  EXPECT_GT(y(), 910);
  lift({50, 10});
  stage.pass(2s);
  EXPECT_EQ(y(), 900);
}

TEST_F(ScrollerTest, aTouchThatStopsItPressesNothing) {
  Button& button = scroller.content().add<Button>();
  button.size(100, 1000);
  int taps = 0;
  button.onTap([&] { ++taps; });
  drag({50, 90}, {50, 10}, 3);
  lift({50, 10});
  // The content is still rolling when the next finger comes down: that tap only stops it, and the
  // one after reaches the button.
  stage.steps(3);
  tap({50, 50});
  float caught = y();
  stage.pass(1s);
  EXPECT_NEAR(y(), caught, 1);
  EXPECT_EQ(taps, 0);
  tap({50, 50});
  EXPECT_EQ(taps, 1);
}

TEST_F(ScrollerTest, leavesWhatItCannotScrollToTheOneAroundIt) {
  Scroller& pages = stage.root().add<Scroller>();
  pages.size(100, 100);
  pages.horizontal(true);
  pages.vertical(false);
  pages.content().add<Fill>(500.f, 100.f);
  // The vertical scroller now lies inside the horizontal one, and the main direction of each
  // slanted drag decides which of them moves.
  scroller.moveTo(pages.content());

  drag({90, 50}, {40, 45}, 3);
  lift({40, 45});
  EXPECT_EQ(y(), 0);
  EXPECT_GT(pages.scrolled().x, 30);
  pages.scrollTo({});
  stage.step();
  drag({50, 90}, {45, 40}, 3);
  EXPECT_GT(y(), 30);
  EXPECT_EQ(pages.scrolled().x, 0);
}

TEST_F(ScrollerTest, keepsItsPlaceWhileItIsSwitchedOff) {
  scroller.scrollTo({0, 300});
  scroller.vertical(false);
  drag({50, 90}, {50, 10}, 3);
  lift({50, 10});
  EXPECT_EQ(y(), 300);
  scroller.vertical(true);
  drag({50, 90}, {50, 10}, 3);
  EXPECT_GT(y(), 350);
  scroller.stop();
  move({50, 0});
  stage.pass(1s);
  // 300 + 80 is 380, and the last move of 10 would make it 390; staying below shows that stop()
  // let go of a finger still down.
  EXPECT_LT(y(), 390);
}

TEST_F(ScrollerTest, keepsItsWindowWhileItIsSwitchedOff) {
  scroller.fullBar();
  Scroller& across = stage.root().add<Scroller>();
  across.horizontal(true);
  across.vertical(false);
  across.fullBar();
  across.size(100, 100);
  across.content().add<Fill>(1000.f, 200.f);
  EXPECT_EQ(across.farthest(), (Point{900, 0}));
  // Switching a direction off keeps the finger from scrolling but leaves the measure alone:
  // farthest() must answer as before.
  scroller.vertical(false);
  across.horizontal(false);
  EXPECT_EQ(scroller.farthest(), (Point{0, 900}));
  EXPECT_EQ(across.farthest(), (Point{900, 0}));
}

TEST_F(ScrollerTest, goesWhereItIsSentAndNoFurther) {
  scroller.scrollTo({0, 5000}, 500ms);
  stage.pass(100ms);
  EXPECT_GT(y(), 0);
  EXPECT_LT(y(), 900);
  stage.pass(500ms);
  EXPECT_EQ(y(), 900);

  scroller.content().add<Fill>(100.f, 50.f).y(1000);
  // The new piece ends at 1050, hence 1050 − 100.
  EXPECT_EQ(scroller.farthest().y, 950);
  scroller.content().removeChildren();
  stage.pass(2s);
  EXPECT_EQ(y(), 0);
}

TEST_F(ScrollerTest, rollsWithTheWheel) {
  stage.roll(2, {50, 50});
  stage.pass(2s);
  float rolled = y();
  EXPECT_GT(rolled, 50);
  stage.roll(-1, {50, 50});
  stage.pass(2s);
  EXPECT_LT(y(), rolled);
}

TEST_F(ScrollerTest, comesToRestOnWholeSteps) {
  scroller.steps({0, 200});
  drag({50, 90}, {50, 0}, 30);  // from here the first step is nearer than the second
  stage.pass(300ms);
  lift({50, 0});
  stage.pass(1s);
  EXPECT_EQ(y(), 0);
  drag({50, 90}, {50, 10}, 4);
  lift({50, 10});
  stage.pass(1s);
  const float thrown = y();
  EXPECT_GT(thrown, 0);
  EXPECT_EQ(std::fmod(thrown, 200), 0);
  stage.roll(1, {50, 50});
  stage.pass(1s);
  EXPECT_EQ(y(), thrown + 200);
}

TEST_F(ScrollerTest, aFullBarMovesItInsteadOfTheFinger) {
  scroller.fullBar({.back = std::make_unique<Fill>(12.f, 12.f), .forth = std::make_unique<Fill>(12.f, 12.f)});
  stage.step();
  drag({50, 90}, {50, 10}, 3);
  lift({50, 10});
  EXPECT_EQ(y(), 0);

  press({94, 95});  // the arrow
  stage.steps(5);
  lift({94, 95});
  EXPECT_EQ(y(), 30);

  tap({94, 80});  // the track below the thumb
  // One window further: 30 + 100.
  EXPECT_EQ(y(), 130);

  scroller.scrollTo({});
  stage.step();
  drag({94, 15}, {94, 40}, 3);
  // The arrows take 12 at each end and leave a track of 76, of which the thumb can travel 52; so
  // 25 units stand for 25 / 52 of 900, about 433.
  EXPECT_NEAR(y(), 900 * 25.f / (76 - 24), 1);
  // Far outside the bar the finger still holds the thumb, and the offset stops at the end.
  move({94, 400});
  lift({94, 400});
  EXPECT_EQ(y(), 900);
}

TEST_F(ScrollerTest, showsByItsEdgesAndItsBarWhereItGoesOn) {
  const auto blueAt = [this](int x, int y) {
    return static_cast<int>(window.screenshot().color(x, y) & 255);
  };
  // The content is pure blue, so red at this place comes from the bar alone.
  const auto barAt = [this](int y) { return static_cast<int>(window.screenshot().color(94, y) >> 16); };
  EXPECT_EQ(blueAt(50, 0), 255);
  // The fade tells that there is more below; the upper edge, with nothing above it, has none.
  EXPECT_NEAR(blueAt(50, 93), 127, 10);
  EXPECT_EQ(blueAt(50, 101), 0);
  const int atRest = barAt(15);
  EXPECT_GT(atRest, 0);

  scroller.scrollTo({0, 450}, 50ms);
  stage.pass(100ms);
  EXPECT_NEAR(blueAt(50, 7), 127, 10);
  EXPECT_GT(barAt(50), atRest);
  stage.pass(1s);
  EXPECT_EQ(barAt(50), atRest);

  scroller.scrollTo({0, 900});
  EXPECT_EQ(blueAt(50, 99), 255);
}

TEST_F(OnStage, aScrollerIsAsLargeAsItsContentUntilItIsGivenASize) {
  Scroller& scroller = stage.root().add<Scroller>();
  scroller.content().add<Fill>(70.f, 300.f);
  EXPECT_EQ(scroller.bounds(), (Rect{0, 0, 70, 300}));
  // Only the height is fixed; the width still follows the content.
  scroller.height(100);
  EXPECT_EQ(scroller.bounds(), (Rect{0, 0, 70, 100}));
}

}  // namespace
