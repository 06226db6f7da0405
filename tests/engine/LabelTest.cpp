/*
 * Checks how a label measures, wraps and draws its text. It follows its text until a width or
 * height is set; from then on that side holds, and the text is laid out anew, not scaled.
 */
#include "engine/controls/Label.h"

#include "tests/engine/OnStage.h"

namespace {

TEST_F(OnStage, aLabelIsAsLargeAsItsTextUntilItIsGivenASize) {
  Label& label = stage.root().add<Label>("三位", TextStyle{.size = 20});
  // At size 20 each of these characters is 20 wide.
  EXPECT_EQ(label.width(), 40);
  label.text("三位名士");
  EXPECT_EQ(label.width(), 80);

  float line = label.height();
  label.wrap();
  label.width(40);
  EXPECT_EQ(label.width(), 40);
  // Four characters of 20 in a width of 40 make two lines.
  EXPECT_EQ(label.height(), 2 * line);
  label.height(30);
  EXPECT_EQ(label.height(), 30);
  EXPECT_EQ(label.layout().size().height, 2 * line);
  EXPECT_EQ(label.scaleX(), 1);
}

TEST_F(OnStage, aLabelShowsTextToTheLetterAndMarkupAsMeant) {
  Label& label = stage.root().add<Label>("", TextStyle{.size = 20});
  label.markup("<b>三</b><br>位");
  EXPECT_EQ(label.layout().lines(), 2);
  label.text("<b>");
  EXPECT_EQ(label.layout().length(), 3);
}

TEST_F(OnStage, aHiddenLabelThatChangesAsksForNoDrawing) {
  Node& bar = stage.root().add();
  Label& clock = bar.add<Label>("00:02");
  for (const bool isSeen : {true, false}) {
    bar.visible(isSeen);
    stage.step();
    // Drops the redraw that the change of visibility asked for, so only the new text counts.
    takeRedraw();
    clock.text(isSeen ? "00:01" : "00:00");
    stage.step();
    EXPECT_EQ(takeRedraw(), isSeen);
  }
}

TEST_F(Drawn, aLabelAlignsItsTextInItsWidth) {
  Label& label = stage.root().add<Label>("国", TextStyle{.size = 20});
  label.width(800);
  auto inkIn = [this](int left) {
    Screenshot shot = window.screenshot();
    for (int y = 0; y < 24; ++y)
      for (int x = left; x < left + 20; ++x)
        if (shot.color(x, y)) return true;
    return false;
  };
  EXPECT_TRUE(inkIn(0));
  // Centred, the character starts at (800 - 20) / 2 = 390.
  label.align(Align::Center);
  EXPECT_TRUE(inkIn(390));
  label.align(Align::Right);
  EXPECT_TRUE(inkIn(780));
  // Nothing of the centred text may remain.
  EXPECT_FALSE(inkIn(390));
}

}  // namespace
