/*
 * Draws one scene of labels, controls, and turned and clipped shapes, and compares its screenshot
 * with a picture kept on disk. The kept picture is drawn in the same window and read back too, so
 * both sides pass through the same painter before they are measured. The test fails when too large
 * a share of the pixels differs visibly, which leaves room for small differences in rendering.
 */
#include <cstdlib>

#include "engine/controls/Button.h"
#include "engine/controls/Label.h"
#include "engine/controls/ProgressBar.h"
#include "engine/platform/Files.h"
#include "engine/render/Pixels.h"
#include "tests/engine/OnStage.h"

namespace {

constexpr auto KEPT = "tests/engine/pictures/scene.png";

// The share of pixels that a person would see as different.
double difference(const Screenshot& now, std::shared_ptr<const Texture> kept, Window& window) {
  // This empties the stage, so the caller must have taken its screenshot of the scene first.
  stage().root().removeChildren();
  stage().root().add<Image>(Picture(std::move(kept)));
  Screenshot then = window.screenshot();
  int different = 0;
  for (int y = 0; y < now.height; ++y)
    for (int x = 0; x < now.width; ++x)
      for (int shift : {0, 8, 16}) {
        constexpr int VISIBLE = 24;
        int one = now.color(x, y) >> shift & 255, other = then.color(x, y) >> shift & 255;
        // More than 24 of 255 in one channel marks the pixel, which is then counted once.
        if (std::abs(one - other) > VISIBLE) {
          ++different;
          break;
        }
      }
  return static_cast<double>(different) / (now.width * now.height);
}

// Everything that draws, on one picture. When it changes on purpose, KEEP_PICTURES=1 ./test Scene keeps the
// new one.
TEST_F(Drawn, aSceneLooksAsItDid) {
  stage.root().add<Fill>(800, 450, 0x2A3A4A);
  Label& title = stage.root().add<Label>(
      "群雄逐鹿", TextStyle{.size = 40, .color = 0xFFE0A0, .bold = true, .outline = 2});
  title.position(40, 30);
  Label& verse = stage.root().add<Label>("", TextStyle{.size = 18});
  verse.markup(
      "滚滚长江东逝水，浪花淘尽<font color='#FF9900'>英雄</font>。<br><b>青山</b>依旧在，几度夕阳红。");
  verse.position(40, 110);
  Button& button = stage.root().add<Button>("出征");
  button.position(40, 190);
  button.size(140, 44);
  ProgressBar& bar = stage.root().add<ProgressBar>(200.f, 16.f);
  bar.position(220, 204);
  bar.value(0.62f);

  Node& wheel = stage.root().add();
  wheel.position(600, 260);
  wheel.rotation(0.3f);
  wheel.tint(0xFFD0A0);
  for (int i = 0; i < 6; ++i) {
    Node& spoke = wheel.add<Fill>(90, 14, WHITE);
    // The pivot lies 24 units left of the bar at half its height, so the spokes turn about a
    // common hub; 1.0472 is a sixth of a circle in radians.
    spoke.pivot(-24, 7);
    spoke.rotation(static_cast<float>(i) * 1.0472f);
    spoke.alpha(1 - static_cast<float>(i) * 0.12f);
  }
  stage.root().add<Line>(Point{40, 300}, Point{420, 400}, 3.f, 0x80C0FFu);
  Node& cut = stage.root().add();
  cut.position(60, 320);
  cut.clip(Rect{0, 0, 60, 60});
  cut.add<Fill>(200, 200, 0xA02020).rotation(0.4f);

  Screenshot now = window.screenshot();
  if (std::getenv("KEEP_PICTURES")) now.write(KEPT);
  readFilesFrom({PROJECT_ROOT});
  // A missing file becomes an empty string here, so that no empty optional is read.
  auto pixels = decodePicture(readFile(KEPT).value_or(""));
  ASSERT_TRUE(pixels);
  auto kept = std::make_shared<Texture>(pixels->width, pixels->height, pixels->bytes.data());
  now.write(std::filesystem::temp_directory_path() / "tessar-scene.png");  // to look at when it fails
  // 0.005 of 800 × 450 allows just under 1800 pixels.
  EXPECT_LT(difference(now, kept, window), 0.005);
}

}  // namespace
