/*
 * Shows panels over a main view and watches three things about them: the veil that darkens and
 * blocks what lies below, their place on screens of other sizes, and their order in popLayer,
 * which follows the kind first and the wish second. lockStage is tried alongside, as it holds back
 * touches too.
 */
#include "game/ui/PopUpLayer.h"

#include "tests/ui/OnMainView.h"

namespace {

TEST_F(OnMainView, panelsDarkenWhatLiesBelowAndTakeItsTouches) {
  Window wide({.title = "wide", .width = 853, .height = 450, .shown = false});
  int taps = 0;
  Node& scene = mainView().changeSceneView(std::make_unique<Fill>(853, 450, WHITE), false);
  scene.onTouch([&](Touch&) { ++taps; });

  Node& first = showPanel(std::make_unique<Fill>(300, 200, 0xFF0000));
  // A veil lets 0.7 of the light through: 255 * 0.7 = 178.5, and two of them leave 255 * 0.49,
  // about 125.
  EXPECT_NEAR(wide.screenshot().color(20, 20) & 255, 178.5, 1);
  // Half of 853 is 426.5, which is rounded up.
  EXPECT_EQ(first.position(), (Point{427, 225}));

  Node& second = showPanel(std::make_unique<Fill>(300, 200, 0x00FF00));
  EXPECT_NEAR(wide.screenshot().color(20, 20) & 255, 125, 1);
  tap({20, 20});
  EXPECT_EQ(taps, 0);

  second.remove();
  stage.steps(2);
  EXPECT_NEAR(wide.screenshot().color(20, 20) & 255, 178.5, 1);
  first.remove();
  stage.steps(2);
  tap({20, 20});
  EXPECT_GT(taps, 0);
}

TEST_F(OnMainView, aPanelTakesItsVeilAlongWhenItIsHiddenOrTheScreenChanges) {
  int taps = 0;
  mainView().changeSceneView(std::make_unique<Fill>(1000, 450, WHITE), false).onTouch([&](Touch&) {
    ++taps;
  });
  Node& panel = showPanel(std::make_unique<Fill>(300, 200));
  stage.screen(1000, 450);
  EXPECT_EQ(panel.bounds(), (Rect{350, 125, 300, 200}));
  panel.visible(false);
  EXPECT_EQ(window.screenshot().color(20, 20), 0xFFFFFFu);
  tap({20, 20});
  EXPECT_GT(taps, 0);
}

TEST_F(OnMainView, aPanelStaysOnAnUprightScreen) {
  stage.screen(800, 1000);
  Node& small = showPanel(std::make_unique<Fill>(300, 200));
  // A small panel is centred in the upper 450 units, (450 - 200) / 2 = 125, where the whole height
  // would give 400. One as high as the screen starts at 0.
  EXPECT_EQ(small.bounds(), (Rect{250, 125, 300, 200}));
  Node& whole = showPanel(std::make_unique<Fill>(800, 1000));
  EXPECT_EQ(whole.bounds(), (Rect{0, 0, 800, 1000}));
}

TEST_F(OnMainView, whatMustBeAnsweredStaysOnTopWithItsVeil) {
  const Node& question = showPanel(std::make_unique<Fill>(300, 200), {.kind = PanelKind::Question});
  int taps = 0;
  showPanel(std::make_unique<Fill>(800, 450)).onTouch([&](Touch&) { ++taps; });
  stage.step();
  EXPECT_EQ(stage.hit({400, 225}), &question);
  tap({20, 20});
  EXPECT_EQ(taps, 0);
}

// A wish taken earlier counts as older, so early is the oldest here. Though late is shown last, it
// lies under panel, which has the same kind and a newer wish.
TEST_F(OnMainView, panelsLieByTheirKindAndInTheOrderOfTheWishes) {
  const int early = newWish();
  const auto show = [](PanelKind kind, int wish) {
    return Ref<Node>(showPanel(std::make_unique<Fill>(300, 200), {.kind = kind, .wish = wish}));
  };
  const Ref<Node> issue = show(PanelKind::Connection, newWish()), box = show(PanelKind::Question, newWish()),
                  panel = show(PanelKind::Panel, newWish()), late = show(PanelKind::Panel, early);
  const auto topmost = [] {
    const Node& layer = mainView().popLayer;
    return &layer.child(layer.children() - 1);
  };
  for (const Ref<Node>& expected : {issue, box, panel, late}) {
    ASSERT_EQ(topmost(), expected.get());
    expected->remove();
    stage.steps(2);
  }
}

TEST_F(OnMainView, aLockedStageOpensAgainWhenItsOwnerIsGone) {
  int taps = 0;
  mainView().sceneLayer.add<Fill>(1000.f, 450.f).onTouch([&](Touch&) { ++taps; });
  Node& icon = mainView().topLayer.add();
  lockStage(icon);
  stage.screen(1000, 450);  // it covers what the screen has gained
  tap({980, 20});
  EXPECT_EQ(taps, 0);
  // The temporary node dies at the end of this statement, so its lock has no owner left by the
  // next step.
  lockStage(*std::make_unique<Node>());  // it has ended before it was shown
  stage.steps(2);
  icon.remove();  // its flight was cut off
  stage.step();
  tap({980, 20});
  EXPECT_GT(taps, 0);
}

}  // namespace
