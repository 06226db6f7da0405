/*
 * Plays clips on a stage whose time the tests move by hand, and checks which frame shows and when
 * step and complete are told. A clip advances only while it runs on a clock that is itself
 * running. Step handlers see the frame already changed, so what they note begins with the second
 * frame, not the first.
 */
#include "engine/scene/Clip.h"

#include "tests/engine/OnStage.h"

namespace {

std::vector<Picture> frames(int count) {
  std::vector<Picture> frames(static_cast<size_t>(count));
  for (auto& frame : frames) frame.size = {30, 20};
  return frames;
}

struct Clips : OnStage {
  Clip& put(int count, float rate = Clip::USUAL_RATE) { return stage.root().add<Clip>(frames(count), rate); }
};

TEST_F(Clips, aClipWaitsForAClock) {
  Clip& clip = put(4);
  stage.pass(1s);
  EXPECT_EQ(clip.currentFrame(), 0);
  clip.runOn(stage.clock());
  // Three frames in 250 ms, which is 12 a second.
  stage.pass(250ms);
  EXPECT_EQ(clip.currentFrame(), 3);
  clip.rest();
  stage.pass(1s);
  EXPECT_EQ(clip.currentFrame(), 3);
}

TEST_F(Clips, everyFrameComesOnceHoweverFastItShallGo) {
  struct {
    float rate;
    int frames;
  } cases[] = {{12, 12}, {18, 18}, {8, 8}, {60, 60}, {200, 60}};
  for (auto& each : cases) {
    // A hundred frames are more than the 60 of the fastest case, so none starts over within its
    // second.
    Clip& clip = put(100, each.rate);
    std::vector<int> seen;
    clip.onStep(clip, [&] { seen.push_back(clip.currentFrame()); });
    clip.runOn(stage.clock());
    // A second has 60 steps and a step shows at most one new frame, so a rate of 200 gives 60
    // frames and skips none.
    stage.pass(1s);
    ASSERT_EQ(static_cast<int>(seen.size()), each.frames) << each.rate;
    for (int i = 0; i < each.frames; ++i) EXPECT_EQ(seen[static_cast<size_t>(i)], i + 1);
    clip.remove();
  }
}

TEST_F(Clips, completeComesAfterTheLastFrameHadItsTime) {
  Clip& clip = put(3);
  std::string heard;
  clip.onStep(clip, [&] { heard += std::to_string(clip.currentFrame()); });
  clip.onComplete(clip, [&] { heard += '!'; });
  clip.runOn(stage.clock());
  // Six frame times fit into 500 ms. Frame 2 gets its full time before complete is heard, and only
  // then comes 0.
  stage.pass(500ms);
  EXPECT_EQ(heard, "12!012!0");
}

TEST_F(Clips, whatBecomesOfItInsideComplete) {
  struct {
    const char* what;
    void (*then)(Clip&);
    int frame;
  } cases[] = {{"pausing keeps the last frame", [](Clip& clip) { clip.pause(); }, 2},
               {"so does taking it off", [](Clip& clip) { clip.rest(); }, 2},
               {"stopping shows the first", [](Clip& clip) { clip.stop(); }, 0}};
  for (auto& each : cases) {
    Clip& clip = put(3);
    clip.onComplete(stage, [&] { each.then(clip); });
    clip.runOn(stage.clock());
    // Long enough for many rounds of three frames, so the frame stays only if the change made
    // inside complete holds.
    stage.pass(2s);
    EXPECT_EQ(clip.currentFrame(), each.frame) << each.what;
  }
  Clip& gone = put(3);
  int steps = 0;
  gone.onComplete(stage, [&] { gone.remove(); });
  gone.onStep(stage, [&] { ++steps; });
  gone.runOn(stage.clock());
  stage.pass(2s);
  // Frames 1 and 2 were the steps; after the removal no step back to 0 follows.
  EXPECT_EQ(steps, 2);
}

TEST_F(Clips, anActionLoopsOverItsOwnFrames) {
  auto film = std::make_shared<Film>();
  film->add("UR_DJ", frames(2));
  film->add("UR_DIE", frames(3));
  Clip& figure = stage.root().add<Clip>(film);
  Clip& twin = stage.root().adopt(figure.clone());
  // A clone shares the film and does not copy it.
  EXPECT_EQ(&twin.film(), &figure.film());

  figure.playAction("UR_DIE");
  figure.runOn(stage.clock());
  std::string seen;
  figure.onStep(figure, [&] { seen += std::to_string(figure.currentFrame()); });
  stage.pass(500ms);
  // Frames are numbered through the whole film: the first action has 0 and 1, this one 2 to 4.
  EXPECT_EQ(seen, "342342");
  EXPECT_EQ(figure.lastFrame(), 4);
  EXPECT_THROW(figure.playAction("UR_RUN"), std::invalid_argument);
  EXPECT_THROW(film->add("UR_RUN", {}), std::invalid_argument);
  EXPECT_THROW(Clip(frames(0)), std::invalid_argument);
}

TEST_F(Clips, aHiddenOneAsksForNoDrawing) {
  Node& scene = stage.root().add();
  scene.add<Clip>(frames(4)).runOn(stage.clock());
  // Clears what was asked for so far, so that the next answer is about the clip alone.
  takeRedraw();
  stage.pass(200ms);
  EXPECT_TRUE(takeRedraw());
  scene.visible(false);
  takeRedraw();
  stage.pass(200ms);
  EXPECT_FALSE(takeRedraw());
}

TEST_F(Clips, itStandsStillWithItsClock) {
  Clock effects(stage.clock());
  Clip& clip = put(50);
  clip.runOn(effects);
  stage.pass(500ms);
  effects.stop();
  stage.pass(500ms);
  EXPECT_EQ(clip.currentFrame(), 6);
  effects.start();
  // The clip's own clock runs again, but the stage's clock above it stands still in the
  // background.
  stage.background(true);
  stage.pass(500ms);
  EXPECT_EQ(clip.currentFrame(), 6);
}

}  // namespace
