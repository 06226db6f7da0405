/*
 * Drives a button by finger, hover and code, and checks its taps and its look. The fixture gives
 * each look a plate of its own colour, so a single pixel tells which one is drawn. Taps are
 * counted at once, but a new look needs a stage step before it can be read.
 */
#include "engine/controls/Button.h"

#include "engine/controls/Theme.h"
#include "tests/engine/OnStage.h"

namespace {

std::unique_ptr<Node> plate(Color color) { return std::make_unique<Fill>(80.f, 30.f, color); }

class ButtonTest : public Drawn {
 protected:
  ButtonTest() {
    button.look(ButtonLook::Up, plate(0x000001));
    button.look(ButtonLook::Down, plate(0x000002));
    button.look(ButtonLook::Hover, plate(0x000003));
    button.look(ButtonLook::Disabled, plate(0x000004));
    button.onTap([this] { ++taps; });
  }
  uint32_t shown() {
    stage.step();
    return window.screenshot().color(10, 10);
  }

  Button& button = stage.root().add<Button>();
  int taps = 0;
};

TEST_F(ButtonTest, actsWhenItIsReleasedInside) {
  struct {
    const char* what;
    Point release;
    // The plate is 80 by 30, so {79, 29} is the last point inside.
    int taps;
  } cases[] = {{"inside", {79, 29}, 1}, {"beside it", {81, 10}, 0}, {"below it", {10, 31}, 0}};
  for (auto& each : cases) {
    taps = 0;
    press({10, 10});
    EXPECT_EQ(taps, 0);
    EXPECT_EQ(shown(), 2u);
    move(each.release);
    lift(each.release);
    EXPECT_EQ(taps, each.taps) << each.what;
    EXPECT_EQ(shown(), 1u);
  }
}

TEST_F(ButtonTest, comesUpWhileTheFingerIsElsewhere) {
  press({10, 10});
  move({200, 10});
  EXPECT_EQ(shown(), 1u);
  move({10, 10});
  EXPECT_EQ(shown(), 2u);
}

TEST_F(ButtonTest, isNotPressedByATouchThatSomebodyTakesOver) {
  press({10, 10});
  // The root now holds the touch, so a lift over the button makes no tap.
  stage.takeOver(0, stage.root());
  lift({10, 10});
  EXPECT_EQ(taps, 0);
  EXPECT_EQ(shown(), 1u);
}

TEST_F(ButtonTest, isNotPressedWhenItHasGoneFromUnderTheFinger) {
  press({10, 10});
  button.visible(false);
  lift({10, 10});
  EXPECT_EQ(taps, 0);
}

TEST_F(ButtonTest, isNotDeadWhenTheEndOfATouchWasLost) {
  press({10, 10});
  // The first press never got its lift. The next whole tap on the button must still count, and
  // only once.
  tap({300, 300});
  tap({10, 10});
  EXPECT_EQ(taps, 1);
}

TEST_F(ButtonTest, aDisabledOneOnlyTakesTouches) {
  button.enabled(false);
  int touches = 0;
  button.onTouch([&](Touch&) { ++touches; });
  tap({10, 10});
  EXPECT_EQ(taps, 0);
  // One for the press and one for the lift: a disabled button still hears touches but makes no tap
  // of them.
  EXPECT_EQ(touches, 2);
  EXPECT_EQ(shown(), 4u);

  button.enabled(true);
  press({10, 10});
  // A press made while enabled is void if the button is disabled before the lift.
  button.enabled(false);
  lift({10, 10});
  EXPECT_EQ(taps, 0);
}

TEST_F(ButtonTest, isTappedByCodeAsByAFinger) {
  button.tap();
  EXPECT_EQ(taps, 1);
  button.enabled(false);
  button.tap();
  EXPECT_EQ(taps, 1);
}

TEST_F(ButtonTest, showsHoverAndItsSelectedLook) {
  stage.touch(0, Phase::Hover, {10, 10});
  EXPECT_EQ(shown(), 3u);
  stage.touch(0, Phase::Hover, {200, 10});
  EXPECT_EQ(shown(), 1u);
  button.selected(true);
  // Selected borrows the hover look until selectedLook names another.
  EXPECT_EQ(shown(), 3u);
  button.selectedLook(ButtonLook::Down);
  EXPECT_EQ(shown(), 2u);
}

TEST_F(ButtonTest, itsLooksFillIt) {
  EXPECT_EQ(button.width(), 80);
  button.size(200, 100);
  stage.step();
  Screenshot shot = window.screenshot();
  // The plate is stretched to the new size, so (199, 99) is its last pixel.
  EXPECT_EQ(shot.color(199, 99), 1u);
  EXPECT_EQ(shot.color(200, 99), 0u);
  tap({190, 90});
  EXPECT_EQ(taps, 1);
}

TEST_F(OnStage, aPressClicks) {
  int clicks = 0;
  theme().click = [&] { ++clicks; };
  Button& button = stage.root().add<Button>("确定");
  press({5, 5});
  EXPECT_EQ(clicks, 1);
  lift({5, 5});
  button.enabled(false);
  tap({5, 5});
  button.enabled(true);
  button.silent();
  tap({5, 5});
  EXPECT_EQ(clicks, 1);
  // The theme outlives this test and its click refers to the local counter, so it must be reset.
  theme() = {};
}

}  // namespace
