/*
 * Checks how tweens move a node's properties over time, when they report their end and what cuts
 * them short. The tests advance the stage by steps or by durations, 60 steps to the second, so the
 * values at each moment can be worked out exactly.
 */
#include "engine/scene/Tween.h"

#include "tests/engine/OnStage.h"

namespace {

TEST_F(OnStage, aTweenArrivesInTimeAndSaysSo) {
  Node& panel = stage.root().add();
  panel.scale(3);
  int done = 0;
  tween(panel, 300ms).x(30).y(-60).scale(1).then([&] { ++done; });
  // 300ms are 18 steps. Nine are half the way, so the scale has gone from 3 to 2, and the
  // eighteenth ends it.
  stage.steps(9);
  EXPECT_NEAR(panel.x(), 15, 0.01);
  EXPECT_NEAR(panel.scaleY(), 2, 0.01);
  stage.steps(8);
  EXPECT_EQ(done, 0);
  stage.steps(1);
  EXPECT_EQ(done, 1);
  EXPECT_EQ(panel.position(), (Point{30, -60}));
  EXPECT_EQ(panel.scaleX(), 1);
  stage.pass(1s);
  EXPECT_EQ(done, 1);
}

TEST_F(OnStage, aTweenEndsWithItsTarget) {
  int steps = 0, done = 0;
  Node& panel = stage.root().add();
  tween(panel, 1s)
      .number(0, 1,
              [&](float now) {
                ++steps;
                // The callback removes the very node that is being moved. Step 30 reaches 0.5, and
                // neither another step nor the end may follow.
                if (now >= 0.5f) panel.remove();
              })
      .then([&] { ++done; });
  stage.pass(2s);
  EXPECT_EQ(steps, 30);
  EXPECT_EQ(done, 0);

  Node& other = stage.root().add();
  tween(other, 0ms).then([&] {
    other.remove();
    ++done;
  });
  stage.pass(1s);
  EXPECT_EQ(done, 1);
  EXPECT_EQ(stage.root().children(), 0);
}

TEST_F(OnStage, aLaterTweenTakesThePropertyOver) {
  Node& bar = stage.root().add();
  std::string done;
  tween(bar, 1s).x(100).then([&] { done += "folded "; });
  tween(bar, 1s).x(100).alpha(0).then([&] { done += "faded "; });
  stage.pass(500ms);
  // This takes x from the second tween, which still has alpha to finish and so reports at 1s. The
  // first had lost its only property and never reports.
  tween(bar, 1s).x(0).then([&] { done += "unfolded "; });
  stage.pass(2s);
  EXPECT_EQ(bar.x(), 0);
  EXPECT_EQ(bar.alpha(), 0);
  EXPECT_EQ(done, "faded unfolded ");
}

TEST_F(OnStage, aTweenWaitsRepeatsAndTurnsBack) {
  Node& bubble = stage.root().add();
  Ref<Tween> bobbing = tween(bubble, 1s).y(-8).toAndFro().repeat().delay(500ms);
  struct {
    milliseconds pass;
    float y;
  } course[] = {{500ms, 0}, {1s, -8}, {500ms, -4}, {500ms, 0}, {250ms, -2}, {1500ms, -2}};
  for (auto& each : course) {
    stage.pass(each.pass);
    EXPECT_NEAR(bubble.y(), each.y, 0.01);
  }
  bobbing->stop();
  stage.pass(500ms);
  EXPECT_FALSE(bobbing);
  EXPECT_NEAR(bubble.y(), -2, 0.01);

  Ref<Tween> thrice = tween(bubble, 100ms).x(10).repeat(3);
  stage.pass(250ms);
  EXPECT_NEAR(bubble.x(), 5, 0.01);
  stage.pass(50ms);
  EXPECT_FALSE(thrice);
  EXPECT_EQ(bubble.x(), 10);
}

TEST_F(OnStage, howItEases) {
  // Out and InOut are cubic: 1 - 0.75³ is 0.578 and 4 * 0.25³ is 0.0625.
  struct {
    Ease ease;
    float quarter, half;
  } cases[] = {{Ease::Linear, 0.25f, 0.5f},
               {Ease::Out, 0.578f, 0.875f},
               {Ease::InOut, 0.0625f, 0.5f},
               {Ease::OutBounce, 0.473f, 0.766f}};
  for (auto& each : cases) {
    Node& icon = stage.root().add();
    tween(icon, 1s, each.ease).x(1);
    stage.pass(250ms);
    EXPECT_NEAR(icon.x(), each.quarter, 0.001);
    stage.pass(250ms);
    EXPECT_NEAR(icon.x(), each.half, 0.001);
    stage.pass(500ms);
    EXPECT_EQ(icon.x(), 1);
  }
}

}  // namespace
