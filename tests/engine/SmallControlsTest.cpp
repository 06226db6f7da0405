#include "engine/controls/ProgressBar.h"
#include "engine/controls/Scroller.h"
#include "engine/controls/Tabs.h"
#include "engine/controls/TickBox.h"
#include "tests/engine/OnStage.h"

namespace {

std::shared_ptr<Texture> blue() {
  std::vector<uint8_t> pixels;
  for (int i = 0; i < 12 * 12; ++i) pixels.insert(pixels.end(), {0, 0, 255, 255});
  return std::make_shared<Texture>(12, 12, pixels.data());
}

TEST_F(Drawn, aProgressBarFillsThePlaceOfItsLayout) {
  Node& view = stage.root().add();
  Node& background = view.add<Fill>(200.f, 20.f, 0xFF0000);
  background.position(50, 40);
  auto& fill = view.add<NineSlice>(Picture(blue()), Rect{4, 4, 4, 4});
  fill.position(60, 35);  // it stands out above
  fill.size(180, 20);

  ProgressBar& bar = view.add<ProgressBar>(fill, background);
  EXPECT_EQ(bar.bounds(), (Rect{50, 40, 200, 20}));
  struct {
    float value;
    int end;
  } cases[] = {{0, 60}, {0.5f, 150}, {1, 240}};
  for (auto& each : cases) {
    bar.value(each.value);
    Screenshot shot = window.screenshot();
    EXPECT_EQ(shot.color(each.end, 45), 0xFF0000u) << each.value;
    if (each.value == 0) continue;
    EXPECT_EQ(shot.color(60, 36), 0x0000FFu);
    EXPECT_EQ(shot.color(each.end - 1, 45), 0x0000FFu) << each.value;
  }
  EXPECT_EQ(window.screenshot().color(100, 57), 0xFF0000u);

  bar.value(0.5f);
  bar.fromRight();
  EXPECT_EQ(window.screenshot().color(149, 45), 0xFF0000u);
  EXPECT_EQ(window.screenshot().color(150, 45), 0x0000FFu);
  EXPECT_EQ(window.screenshot().color(239, 45), 0x0000FFu);
}

TEST_F(OnStage, aTickBoxFlipsWhenAFingerComesDown) {
  TickBox& box = stage.root().add<TickBox>(true);
  int flips = 0;
  box.onFlip([&] { ++flips; });
  press({5, 5});
  EXPECT_FALSE(box.ticked());
  lift({5, 5});
  EXPECT_FALSE(box.ticked());
  box.ticked(true);
  EXPECT_EQ(flips, 1);
}

TEST_F(OnStage, aTickBoxInAListOutlivesItsScrolling) {
  Scroller& scroller = stage.root().add<Scroller>();
  scroller.size(100, 100);
  TickBox& box = scroller.content().add<TickBox>(true);
  scroller.content().add<Fill>(100, 300).touchable(false);
  stage.step();
  press({5, 5});
  move({5, -60});
  lift({5, -60});
  EXPECT_TRUE(box.ticked());
  stage.pass(2s);
  scroller.scrollTo({});
  stage.step();
  tap({5, 5});
  EXPECT_FALSE(box.ticked());
}

TEST_F(OnStage, ofSeveralTabsOneIsChosen) {
  Button &left = stage.root().add<Button>("紫将"), &right = stage.root().add<Button>("蓝将");
  right.x(200);
  std::string chosen;
  Tabs tabs{{left, right}, [&](int tab) { chosen += std::to_string(tab); }};
  tabs.choose(0);
  EXPECT_FALSE(left.enabled());
  tap({5, 5});
  tap({205, 5});
  EXPECT_TRUE(left.enabled());
  EXPECT_FALSE(right.enabled());
  EXPECT_EQ(chosen, "01");
}

}  // namespace
