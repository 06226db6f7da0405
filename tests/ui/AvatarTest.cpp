/*
 * Checks the figures, effects and icons that are drawn from packs of frames, both when the pack is
 * there and when it is not. paint() writes a tiny pack into the test's folder, where every frame
 * has a colour of its own, and the tests load it, let time pass and compare frame numbers or the
 * colour of a pixel on the screen. What is loaded arrives some frames later, so a test must step
 * the stage before it looks.
 */
#include "game/core/Resources.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Effects.h"
#include "tests/ui/OnMainView.h"

namespace {

class Figures : public OnMainView {
 protected:
  // A pack whose frames are two wide and one high, each of one colour.
  void paint(const std::string& pack, const std::vector<std::string>& frames) {
    // Frame i starts at x = 2 * i, in the same order in which the pixels are appended below, so
    // the two loops must stay in step.
    std::string xml = "<atlas picture=\"p.png\" scale=\"1\">";
    Screenshot picture{static_cast<int>(frames.size()) * 2, 1, {}};
    for (size_t i = 0; i < frames.size(); ++i) {
      xml += "<frame name=\"" + frames[i] + "\" x=\"" + std::to_string(2 * i) +
             "\" y=\"0\" width=\"2\" height=\"1\"/>";
      // Red is 40 for the first frame, 80 for the second and 240 for the sixth. A seventh would
      // give 280, which does not fit a byte and wraps to 24.
      for (int pixel = 0; pixel < 2; ++pixel)
        for (int channel : {static_cast<int>(i + 1) * 40, 0, 0, 255})
          picture.pixels.push_back(static_cast<uint8_t>(channel));
    }
    folder.write(pack + ".xml", xml + "</atlas>");
    picture.write(folder.path / (pack + ".png"));
  }
};

TEST_F(Figures, aFigureComesWhenItIsLoadedAndActs) {
  // DIE and DJ have two frames, so that the first and the last can be told apart.
  paint("avatar/DRGuard",
        {"DR_BGJ0000", "DR_DIE0000", "DR_DIE0001", "DR_DJ0000", "DR_DJ0001", "DR_GJ_ONE0000"});
  DisplayAvatarClip* guard = nullptr;
  addAvatar(stage.root(), "Guard", FACE_DOWN_LEFT, [&](DisplayAvatarClip& figure) { guard = &figure; });
  stage.steps(3);
  ASSERT_TRUE(guard);
  // Facing left is done by mirroring the same pictures.
  EXPECT_EQ(guard->scaleX(), -1);
  EXPECT_EQ(guard->currentFrame(), guard->film().action("DJ").first);
  guard->attack(1);
  EXPECT_EQ(guard->currentFrame(), guard->film().action("GJ_ONE").first);
  // Blow 0 has no action of its own and leads back to standing, which is DJ.
  guard->attack(0);
  EXPECT_EQ(guard->currentFrame(), guard->film().action("DJ").first);

  guard->die();
  // A dead figure rests on the last frame of DIE instead of starting over, until hold() sets it
  // playing again.
  stage.pass(1s);
  EXPECT_EQ(guard->currentFrame(), guard->film().action("DIE").last);
  guard->hold();
  EXPECT_TRUE(guard->playing());

  EXPECT_THROW(guard->move(), std::exception);  // this one has no such action
  EXPECT_THROW(avatarPack("Guard", 9), std::exception);
}

TEST_F(Figures, aFigureWithoutPicturesActsAllTheSame) {
  DisplayAvatarClip* stranger = nullptr;
  addAvatar(stage.root(), "Nobody", FACE_UP_LEFT, [&](DisplayAvatarClip& figure) { stranger = &figure; });
  stage.steps(3);
  ASSERT_TRUE(stranger);
  int ends = 0;
  stranger->onComplete(stage, [&] { ++ends; });
  for (int blow = 1; blow <= 6; ++blow) {
    stranger->attack(blow);
    // Even without pictures a blow spans at least eight frames, so that whoever waits for its end
    // gets time to show it.
    EXPECT_GE(stranger->lastFrame() - stranger->currentFrame(), 7);
    stage.pass(950ms);
  }
  for (auto action : {&DisplayAvatarClip::move, &DisplayAvatarClip::attacked, &DisplayAvatarClip::die}) {
    (stranger->*action)();
    stage.pass(700ms);
  }
  // Six blows and three other actions make nine.
  EXPECT_EQ(ends, 9);  // each has told once

  // No pack was painted for this effect, yet it must take some time and then report its end: later
  // than 300 ms, but within 800 ms.
  Ref<Clip> effect = addEffect(stage.root(), battleMovie("SKTNothing"), 12);
  bool over = false;
  playOnce(*effect, [&] { over = true; });
  stage.pass(300ms);
  EXPECT_FALSE(over);
  stage.pass(500ms);
  EXPECT_TRUE(over);
}

TEST_F(Figures, anEffectPlaysOnce) {
  paint("movie/Spark", {"MOV_T0000", "MOV_T0001"});
  load(stage, {movie("Spark")}, [](auto&) {});
  stage.steps(2);
  bool over = false;
  Ref<Clip> spark = addEffect(stage.root(), "Spark", 10);
  playOnce(*spark, [&] { over = true; });
  // Two frames at a rate of 10 last 200 ms, which lies between the two looks at 150 and 250 ms.
  // The reference turns empty because playOnce() removes the effect when it ends.
  stage.pass(150ms);
  EXPECT_TRUE(spark);
  stage.pass(100ms);
  EXPECT_FALSE(spark);
  EXPECT_TRUE(over);
}

TEST_F(Figures, anIconIsFoundByTheNameOfItsFile) {
  paint("img/Icons", {"FB_Sword0000", "FB_Shield0000"});
  load(stage, {addResource({"Icons", ResourceType::Pack, "img/Icons"})}, [](auto&) {});
  stage.steps(2);
  auto& icon =
      stage.root().add<DisplayImageLoader>("http://pictures/img/FB_Sword.png", Size{50, 50}, "Icons");
  // Red sits in bits 16 to 23 of the colour, so 40 means the sword and 80 the shield. The path and
  // the ending of the file name play no part in finding the frame.
  EXPECT_EQ(window.screenshot().color(25, 25), 40u << 16);
  icon.load("FB_Shield.png");
  EXPECT_EQ(window.screenshot().color(25, 25), 80u << 16);
  EXPECT_EQ(icon.width(), 50);
  icon.load("");
  EXPECT_EQ(window.screenshot().color(25, 25), 0u);
}

TEST_F(Figures, aLargePictureIsReadWhenItIsShownAndThenForgotten) {
  const std::string portrait = "img/Icons/FB_Portrait.png";
  paint("img/Icons/FB_Portrait", {"whole"});
  // With a height of 0 the width alone sets the scale, so the picture keeps its proportions.
  auto& shown = stage.root().add<DisplayImageLoader>("FB_Portrait.png", Size{50, 0}, "Icons");
  stage.steps(3);
  EXPECT_TRUE(shown.picture());
  EXPECT_EQ(shown.width(), 50);
  EXPECT_EQ(shown.scaleX(), shown.scaleY());
  EXPECT_FALSE(isLoaded(portrait));

  shown.load("FB_Portrait.png");
  // The later call wins: a picture that arrives after it must not appear.
  shown.load("");  // before it has been read
  stage.steps(3);
  EXPECT_FALSE(shown.picture());

  shown.load("FB_Portrait.png");
  // The icon is gone before its picture has been read, and the picture must not stay in memory for
  // nobody.
  shown.remove();
  stage.steps(3);
  EXPECT_FALSE(isLoaded(portrait));
}

}  // namespace
