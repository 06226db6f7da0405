#include "engine/scene/Snapshot.h"

#include "engine/scene/Glow.h"
#include "tests/engine/OnStage.h"

namespace {

TEST_F(Drawn, aSnapshotShowsWhatLayInItWhenItWasTaken) {
  Node& lit = stage.root().add();
  lit.light(0.5f);
  Snapshot& page = lit.add<Snapshot>();
  page.position(100, 100);
  Fill& fill = page.add<Fill>(50, 50, 0xFF0000);
  fill.position(-10, 20);
  auto colour = [&](int x, int y) { return window.screenshot().color(x, y); };
  EXPECT_EQ(colour(91, 121), 0xFF8080u);  // lit once, not twice
  EXPECT_EQ(colour(139, 169), 0xFF8080u);
  EXPECT_EQ(colour(89, 121), 0u);

  fill.color(0x0000FF);
  page.width(100);
  EXPECT_EQ(colour(160, 130), 0xFF8080u);
  page.refresh();
  EXPECT_EQ(colour(160, 130), 0x8080FFu);
}

TEST_F(Drawn, aGlowLiesAroundItsNodeAndGoesWithIt) {
  Fill& frame = stage.root().add<Fill>(100, 60, 0x000080);
  frame.position(100, 100);
  glow(frame, 0xFFE060);
  Screenshot shot = window.screenshot();
  EXPECT_EQ(shot.color(150, 130), 0x000080u);
  uint32_t near = shot.color(150, 98), far = shot.color(150, 94);
  EXPECT_GT(near >> 16, 120u);
  EXPECT_GT(near >> 16, near & 255);
  EXPECT_GT(near >> 16, far >> 16);
  EXPECT_GT(far >> 16, 10u);
  EXPECT_EQ(shot.color(150, 90), 0u);

  frame.remove();
  EXPECT_EQ(stage.root().children(), 0);
}

TEST_F(Drawn, aLineHasSoftEdges) {
  stage.root().add<Line>(Point{0, 0}, Point{200, 100}, 2, WHITE);
  Screenshot shot = window.screenshot();
  auto grey = [&](int x, int y) { return static_cast<int>(shot.color(x, y) & 255); };
  EXPECT_GT(grey(100, 50), 200);
  int column = 0;
  for (int y = 40; y < 60; ++y) column += grey(100, y);
  EXPECT_NEAR(column, 2 * 255 * 1.118, 60);  // as thick as it should be, seen from above
  EXPECT_EQ(grey(100, 55), 0);
}

}  // namespace
