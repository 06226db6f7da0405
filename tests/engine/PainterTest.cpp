/*
 * Draws small scenes into a hidden window and reads single pixels of a screenshot to check
 * blending, mirroring, clips, light and atlas frames. The pictures come from checks(), whose four
 * texels differ, so a colour tells which part of a picture landed at a place. Expected places
 * follow from positions and scales, expected colours from alpha, tint and light along the way down
 * the tree.
 */
#include "tests/engine/OnStage.h"

namespace {

std::shared_ptr<Texture> checks() {  // 2×2: red, green / blue, clear
  const uint8_t pixels[] = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 0, 0, 0, 0};
  return std::make_shared<Texture>(2, 2, pixels);
}

TEST_F(Drawn, coloursAlphaAndOrder) {
  stage.root().add<Fill>(800, 450, WHITE);
  Node& veil = stage.root().add<Fill>(100, 100, BLACK);
  veil.alpha(0.3f);
  Node& group = stage.root().add();
  group.position(200, 0);
  group.alpha(0.5f);
  group.tint(0xFF0000);
  // Alphas multiply down the tree, 0.5 × 0.5 = 0.25, and the tint turns white to red; so blue
  // falls to 255 × 0.75 = 191 while red stays full.
  group.add<Fill>(100, 100, WHITE).alpha(0.5f);

  Screenshot shot = window.screenshot();
  EXPECT_EQ(shot.color(150, 50), 0xFFFFFFu);
  // Black at 0.3 leaves 0.7 of the white: 255 × 0.7 = 178.5.
  EXPECT_NEAR(shot.color(50, 50) & 255, 178, 1);
  EXPECT_NEAR(shot.color(250, 50) & 255, 191, 1);  // a quarter of red over white
  EXPECT_EQ(shot.color(250, 50) >> 16, 255u);
}

// Its pictures have gone with it, and their numbers are given out again.
TEST(Texture, leftByOneWindowTakesNoneOfTheNext) {
  Stage stage;
  // Must outlive the first window: it is let go after that one has closed and before the second
  // makes textures of its own.
  std::shared_ptr<Texture> kept;
  {
    Window first({.title = "first", .width = 800, .height = 450, .shown = false});
    kept = checks();
  }
  kept.reset();
  Window second({.title = "second", .width = 800, .height = 450, .shown = false});
  stage.root().add<Image>(Picture(checks())).size(200, 200);
  stage.steps(3);
  EXPECT_EQ(second.screenshot().color(20, 20), 0xFF0000u);
}

TEST_F(Drawn, picturesStandUprightAndMirrored) {
  Image& image = stage.root().add<Image>(Picture(checks()));
  image.size(200, 200);
  Image& mirrored = stage.root().add<Image>(Picture(checks()));
  // The picture is 2 units wide, so -100 makes it 200 wide and runs it leftwards from 600 to 400.
  // Its left column, red at the top, is therefore found at 580.
  mirrored.scale(-100, 100);
  mirrored.x(600);
  Screenshot shot = window.screenshot();
  EXPECT_EQ(shot.color(20, 20), 0xFF0000u);
  EXPECT_EQ(shot.color(180, 20), 0x00FF00u);
  EXPECT_EQ(shot.color(20, 180), 0x0000FFu);
  EXPECT_EQ(shot.color(180, 180), 0x000000u);
  EXPECT_EQ(shot.color(580, 20), 0xFF0000u);
  EXPECT_EQ(shot.color(420, 20), 0x00FF00u);
}

TEST_F(Drawn, aClipCutsAndLightLights) {
  Node& window1 = stage.root().add();
  window1.clip(Rect{0, 0, 50, 50});
  window1.add<Fill>(200, 200, 0xFF0000);
  Node& lit = stage.root().add();
  lit.position(300, 0);
  lit.light(0.5f);
  lit.add<Fill>(100, 100, 0xFF0000);
  lit.add<Fill>(100, 100, 0x0000FF).y(100);
  lit.child(1).light(-1);
  Screenshot shot = window.screenshot();
  EXPECT_EQ(shot.color(49, 49), 0xFF0000u);
  EXPECT_EQ(shot.color(51, 49), 0x000000u);
  EXPECT_EQ(shot.color(49, 51), 0x000000u);
  // A light of 0.5 adds half of full to each channel, so pure red gains 127 of blue.
  EXPECT_NEAR(shot.color(350, 50) & 255, 127, 1);
  EXPECT_NEAR(shot.color(350, 150) & 255, 127, 1);  // the lights add up: 0.5 − 1 is half dark
}

TEST_F(Drawn, aClipFadesTowardsItsEdges) {
  Node& outer = stage.root().add();
  outer.scale(2);
  // Scaled by 2, the clip is 200 high and its fade covers 160 to 200, with 180 halfway. The inner
  // clip ends at 190, so 191 is black where the fade alone would leave some grey.
  outer.clip(Rect{0, 0, 100, 100}, {.bottom = 20});
  Node& inner = outer.add();
  inner.clip(Rect{0, 0, 100, 95});  // a clip within it changes nothing of that
  inner.add<Fill>(200, 200, WHITE);
  const Screenshot shot = window.screenshot();
  const auto grey = [&](int x, int y) { return static_cast<int>(shot.color(x, y) & 255); };
  EXPECT_EQ(grey(0, 0), 255);
  EXPECT_EQ(grey(199, 158), 255);
  EXPECT_NEAR(grey(100, 180), 127, 4);
  EXPECT_EQ(grey(100, 191), 0);
}

TEST_F(Drawn, theLooksOfAButtonShareOnePainting) {
  // The four frames share one red texel, so the differences in colour come from their looks alone.
  auto atlas = Atlas::read(
      "<atlas><frame name='btn_get0000' x='0' y='0' width='1' height='1' look='down'/>"
      "<frame name='btn_get0001' x='0' y='0' width='1' height='1'/>"
      "<frame name='btn_get0002' x='0' y='0' width='1' height='1' look='hover'/>"
      "<frame name='btn_get0003' x='0' y='0' width='1' height='1' look='disabled'/></atlas>",
      std::make_shared<const TextureStrips>(TextureStrips{{0, checks()}}));
  for (float x = 0; const Picture& frame : atlas->frames("btn_get")) {
    Image& image = stage.root().add<Image>(frame);
    image.size(100, 100);
    image.x(x);
    x += 100;
  }
  const Screenshot shot = window.screenshot();
  const Color down = shot.color(10, 10), up = shot.color(110, 10), hover = shot.color(210, 10),
              disabled = shot.color(310, 10);
  EXPECT_EQ(up, 0xFF0000u);
  EXPECT_NEAR(down >> 16, 189, 1);
  EXPECT_EQ(down & 0xFFFF, 0u);
  EXPECT_EQ(hover >> 16, 255u);
  EXPECT_GT(hover & 0xFF, 0u);
  EXPECT_EQ(disabled >> 16, disabled & 0xFF);  // grey
}

TEST_F(Drawn, aTrimmedFrameKeepsItsFullSize) {
  // The last four digits number a frame and the rest is its name: btn_get10000 is frame 0 of
  // btn_get1, which a plain prefix search for btn_get would take in.
  auto atlas = Atlas::read(
      "<atlas><frame name='btn_get10000' x='0' y='0' width='1' height='1'/>"
      "<frame name='btn_get0000' x='1' y='0' width='1' height='1' offsetX='3' offsetY='2' fullWidth='8' "
      "fullHeight='4'/>"
      "<frame name='btn_get0001' x='0' y='1' width='1' height='1'/></atlas>",
      std::make_shared<const TextureStrips>(TextureStrips{{0, checks()}}));
  ASSERT_TRUE(atlas);
  EXPECT_EQ(atlas->frames("btn_get").size(), 2u);  // never those of btn_get1
  EXPECT_EQ(atlas->frames("btn_").size(), 3u);     // no frame of exactly that name: all that begin with it
  Image& image = stage.root().add<Image>(atlas->frame("btn_get"));
  EXPECT_EQ(image.width(), 8);
  // The full 8 × 4 becomes 80 × 40, so the offset 3, 2 puts the texel at 30 to 40 across and 20 to
  // 30 down; 29 lies just outside.
  image.size(80, 40);
  Screenshot shot = window.screenshot();
  EXPECT_EQ(shot.color(29, 25), 0x000000u);
  EXPECT_GT(shot.color(35, 25), 0x00E000u);  // stretched, so its neighbours shine in a little
}

TEST_F(Drawn, aPartOfAPicture) {
  Picture right = Picture(checks()).part({1, 0, 1, 2});
  Image& image = stage.root().add<Image>(right);
  image.size(100, 100);
  EXPECT_EQ(window.screenshot().color(50, 10), 0x00FF00u);
}

}  // namespace
