/*
 * Runs coroutines on a scene and checks when they go on, when they are dropped and where their
 * exceptions end. play() ties a sequence to a node; a co_await holds it until a tween, clock,
 * clip, event or inner sequence is done, and removing the script or its scene ends it there. The
 * sequences append characters to told, so that string records how far they came and in what order.
 */
#include "engine/scene/Sequence.h"

#include <stdexcept>

#include "tests/engine/OnStage.h"

namespace {

struct Horn {
  int calls = 0;
};

std::string failure;

struct Sequences : OnStage {
  Node& scene = stage.root().add();
  std::string told;

  Sequence tell(char what) {
    told += what;
    co_return;
  }

  // Five steps, each of which waits in its own way.
  Sequence march(Node& soldier, Clip& clip, Clock& clock) {
    co_await over(tween(soldier, 100ms).x(10));
    told += '1';
    co_await pause(clock, 100ms);
    told += '2';
    clip.playFrames(0, 5);
    co_await shows(clip, 2);
    told += '3';
    co_await over(clip);
    told += '4';
    const Horn horn = co_await heard<Horn>();
    told += std::to_string(horn.calls);
  }

  Clip& putClip() {
    // Eight frames, so that frame 7 exists but playFrames(0, 3) does not get there.
    std::vector<Picture> frames(8);
    for (Picture& frame : frames) frame.size = {30, 20};
    Clip& clip = scene.add<Clip>(std::move(frames));
    clip.runOn(stage.clock());
    return clip;
  }
};

TEST_F(Sequences, eachStepWaitsForTheOneBefore) {
  Clock clock(stage.clock());
  // The Ref turns empty once the script's node is gone, which is how its end is seen.
  Ref<Node> script = play(scene, march(scene.add(), putClip(), clock));
  stage.pass(90ms);
  EXPECT_EQ(told, "");
  stage.pass(50ms);
  EXPECT_EQ(told, "1");
  clock.stop();  // a clock of its own can be held
  stage.pass(1s);
  EXPECT_EQ(told, "1");
  clock.start();
  stage.pass(100ms);
  EXPECT_EQ(told, "12");
  stage.pass(200ms);
  EXPECT_EQ(told, "123");
  stage.pass(400ms);
  EXPECT_EQ(told, "1234");
  ASSERT_TRUE(script);
  // The event resumes the script at once, within emit() and without a step of the stage.
  emit(Horn{7});
  EXPECT_EQ(told, "12347");
  EXPECT_FALSE(script);
  EXPECT_TRUE(listenersOf<Horn>().empty());
}

TEST_F(Sequences, canBeSkippedInEachStep) {
  // Removes the script during each of its five waits in turn. The horns and the two seconds
  // afterwards would wake a script that was still listening.
  for (size_t steps = 0; steps < 5; ++steps) {
    told.clear();
    // The script holds a reference to this clock, so it must be removed before the loop's body
    // ends.
    Clock clock(stage.clock());
    Node& script = play(scene, march(scene.add(), putClip(), clock));
    while (told.size() < steps) stage.step();
    script.remove();
    emit(Horn{});
    stage.pass(2s);
    emit(Horn{});
    EXPECT_EQ(told.size(), steps);
    EXPECT_TRUE(listenersOf<Horn>().empty());
  }
}

TEST_F(Sequences, mayRemoveTheSceneItPlaysOn) {
  // The test comes in as a parameter, not a capture: parameters are kept in the coroutine's own
  // frame, while captures stay in the lambda object, which would have to outlive it.
  auto leave = [](Sequences& test) -> Sequence {
    co_await pause(20ms);
    test.scene.remove();
    co_await test.tell('a');  // never begins
    test.told += 'b';
  };
  Ref<Node> script = play(scene, leave(*this));
  stage.pass(100ms);
  EXPECT_EQ(told, "");
  EXPECT_FALSE(script);
}

TEST_F(Sequences, isNotWokenByTheEndOfItsScene) {
  Node& gate = scene.add();
  gate.onLeft(stage, [] { emit(Horn{1}); });
  auto wait = [](Sequences& test) -> Sequence {
    co_await heard<Horn>();
    test.told += 'a';
  };
  play(scene, wait(*this));
  scene.remove();
  EXPECT_EQ(told, "");
}

TEST_F(Sequences, aWaitEndsWithWhatItWaitsFor) {
  Clip& clip = putClip();
  Node& runner = scene.add();
  auto wait = [](Sequences& test, char what, auto begin) -> Sequence {
    co_await begin();
    test.told += what;
  };
  play(scene, wait(*this, 'a', [&] { return over(tween(runner, 10s).x(100)); }));
  play(scene, wait(*this, 'b', [&] { return shows(clip, 7); }));
  play(scene, wait(*this, 'c', [&] { return over(clip); }));
  Node& guard = play(scene, wait(*this, 'd', [] { return pause(10s); }));
  play(scene, wait(*this, 'e', [&] { return gone(guard); }));
  stage.steps(2);
  EXPECT_EQ(told, "");
  tween(runner, 10s).x(0);  // takes over
  clip.playFrames(0, 3);    // another action
  guard.remove();
  stage.step();
  // The order in which they wake within a step is left open. No d, because its script was removed
  // while it waited.
  std::ranges::sort(told);
  EXPECT_EQ(told, "abce");
}

TEST_F(Sequences, anActionThatBeginsAgainHasCutTheFirstShort) {
  Clip& clip = putClip();
  auto watch = [](Sequences& test, Clip& watched) -> Sequence {
    const bool played = co_await over(watched);
    test.told += played ? 'y' : 'n';
  };
  clip.playFrames(0, 3);
  play(scene, watch(*this, clip));
  stage.pass(100ms);
  clip.playFrames(0, 3);
  play(scene, watch(*this, clip));
  stage.pass(100ms);
  // over() tells whether the action played to its end; the restart cut the first one short, hence
  // n.
  EXPECT_EQ(told, "n");
  stage.pass(400ms);
  EXPECT_EQ(told, "ny");
}

TEST_F(Sequences, whatNeedsNoWaitCostsNoStack) {
  auto many = [](Sequences& test) -> Sequence {
    // Each inner sequence ends at once. Were every resumption nested in the last, 200,000 of them
    // could use up the stack; and as nothing waits, play() returns a script already ended.
    for (int i = 0; i < 200'000; ++i) co_await test.tell('.');
  };
  EXPECT_TRUE(play(scene, many(*this)).ended());
  EXPECT_EQ(told.size(), 200'000u);
}

TEST_F(Sequences, whatOneThrowsReachesTheOuterOneAndThenTheTrace) {
  auto stumble = [](std::string what) -> Sequence {
    co_await pause(20ms);
    throw std::runtime_error(what);
  };
  auto outer = [](Sequences& test, auto inner) -> Sequence {
    try {
      co_await inner("over a stone");
    } catch (const std::exception& fall) {
      test.told = fall.what();
    }
    // Nothing catches this one, so it leaves the script, ends it and arrives at the listener given
    // to failuresTo().
    co_await inner("into the river");
  };
  failuresTo([](const std::string& line) { failure = line; });
  Ref<Node> script = play(scene, outer(*this, stumble));
  stage.pass(100ms);
  failuresTo(nullptr);
  EXPECT_EQ(told, "over a stone");
  EXPECT_NE(failure.find("into the river"), std::string::npos);
  EXPECT_FALSE(script);
}

}  // namespace
