/*
 * Plays touches on plain nodes and checks which of them become taps, holds, swipes or pans. Time
 * moves only through pass and steps, so a hold can be timed to the step. A touch that another node
 * takes over gives neither a hold nor a swipe.
 */
#include "engine/scene/Gestures.h"

#include "tests/engine/OnStage.h"

namespace {

TEST_F(OnStage, whatCountsAsATap) {
  // Limits themselves are already too far: (18, 24) is exactly 30 away and fails, (17, 23) is 28.6
  // and passes. With eachAxis, (19, 19) passes a distance of 20, though it is about 27 straight.
  struct {
    const char* what;
    TapRule rule;
    Point to;
    milliseconds time;
    bool tap;
  } cases[] = {{"at once", {}, {50, 50}, 0ms, true},
               {"late", {}, {50, 50}, 5s, true},
               {"too late", {.time = 1000ms}, {50, 50}, 1s, false},
               {"just in time", {.time = 1000ms}, {50, 50}, 950ms, true},
               {"30 straight", {}, {68, 74}, 0ms, false},
               {"29 straight", {}, {67, 73}, 0ms, true},
               {"each axis alone", {.distance = 20, .eachAxis = true}, {69, 69}, 0ms, true},
               {"one axis too far", {.distance = 20, .eachAxis = true}, {50, 70}, 0ms, false},
               {"off the node", {.distance = 80}, {110, 50}, 0ms, false},
               {"off the node, which is allowed", {.distance = 80, .inside = false}, {110, 50}, 0ms, true}};
  for (auto& each : cases) {
    Node& icon = stage.root().add<Fill>(100, 100);
    bool tapped = false;
    onTap(icon, each.rule, [&](Touch&) { tapped = true; });
    press({50, 50});
    stage.pass(each.time);
    lift(each.to);
    EXPECT_EQ(tapped, each.tap) << each.what;
    icon.remove();
  }
}

TEST_F(OnStage, aFingerThatStaysHolds) {
  Node& cell = stage.root().add<Fill>(100, 100);
  int held = 0;
  onHold(cell, 166ms, [&] { ++held; });
  press({50, 50});
  // Nine steps are 150 ms and ten about 167, just past the 166 asked for.
  stage.steps(9);
  lift({50, 50});
  stage.steps(5);
  EXPECT_EQ(held, 0);
  press({50, 50});
  stage.steps(10);
  EXPECT_EQ(held, 1);
  lift({50, 50});

  press({50, 50});
  stage.takeOver(0, stage);  // as a scroller does
  stage.steps(20);
  EXPECT_EQ(held, 1);
  lift({50, 50});

  press({50, 20});
  // These forty steps last about 667 ms, but a finger that keeps moving does not hold.
  for (float y = 20; y < 60; ++y) {
    move({50, y});
    stage.step();
  }
  EXPECT_EQ(held, 1);
  stage.steps(30);
  move({50, 90});
  stage.steps(30);
  EXPECT_EQ(held, 2);  // once for each touch
}

TEST_F(OnStage, swipeAndPanOnOneNodeAreToldInOrder) {
  Node& strip = stage.root().add<Fill>(800, 100);
  std::string heard;
  auto number = [](float value) { return std::to_string(static_cast<int>(value)) + ' '; };
  onSwipe(strip, [&](Point by) { heard += "swipe " + number(by.x); });
  onPan(strip, {.started = [&] { heard += "start "; },
                .moved = [&](Point by) { heard += number(by.x); },
                .ended = [&](Touch&) { heard += "end "; }});
  press({100, 50});
  stage.steps(3);
  move({110, 50});
  // A second finger must not stir the gestures of the first.
  stage.touch(1, Phase::Began, {300, 50});
  stage.touch(1, Phase::Moved, {400, 50});
  move({103, 50});
  lift({103, 50});
  // The swipe gets the last movement, -7, and not the whole way of 3. It comes before the pan's
  // end.
  EXPECT_EQ(heard, "start 10 -7 swipe -7 end ");

  heard.clear();
  tap({100, 50});
  // Without a movement the pan never starts, so it has no end to tell.
  EXPECT_EQ(heard, "");
  press({100, 50});
  move({110, 50});
  stage.takeOver(0, stage);
  EXPECT_EQ(heard, "start 10 end ");  // no swipe: it was not lifted
}

}  // namespace
