#include "tests/engine/OnStage.h"

namespace {

struct Rang {};

TEST_F(OnStage, aButtonMayRemoveItsOwnPanel) {
  Node& panel = stage.root().add();
  Node& button = panel.add<Fill>(100, 40);
  Ref<Node> watched = panel;
  int later = 0;
  panel.after(100ms, [&] { ++later; });
  button.onTouch([&](Touch& touch) {
    if (touch.phase != Phase::Ended) return;
    panel.remove();
    EXPECT_TRUE(button.ended());  // at once, but not freed yet
    EXPECT_FALSE(watched);
  });
  tap({50, 20});
  stage.pass(1s);
  EXPECT_EQ(stage.root().children(), 0);
  EXPECT_EQ(later, 0);
}

TEST_F(OnStage, whatANodeHasAsAMemberEndsWithIt) {
  struct Watch : Node {
    explicit Watch(int& calls) {
      ::stage().clock().every(bell, 100ms, [&calls] { ++calls; });
    }
    Lease bell{*this};
  };
  int calls = 0;
  Node& night = stage.root().add();
  stage.after(200ms, [&] { night.remove(); });  // in the same step, before the second bell
  night.add<Watch>(calls);
  stage.pass(200ms);
  EXPECT_EQ(calls, 1);

  auto& another = stage.root().add<Watch>(calls);
  another.bell.end();
  stage.pass(1s);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(another.ended());
}

TEST_F(OnStage, aListenerMayEndAnotherDuringADispatch) {
  Node &first = stage.root().add(), &second = stage.root().add();
  std::string heard;
  first.on<Rang>([&](auto&) {
    heard += '1';
    if (!second.ended()) second.remove();
    stage.root().add().on<Rang>([&](auto&) { heard += '3'; });
  });
  second.on<Rang>([&](auto&) { heard += '2'; });
  emit(Rang{});
  EXPECT_EQ(heard, "1");  // the second has ended, the third waits for the next event
  emit(Rang{});
  EXPECT_EQ(heard, "113");
}

TEST_F(OnStage, aFailingListenerDoesNotHoldUpTheOthers) {
  bool heard = false;
  stage.root().on<Rang>([](auto&) { throw std::runtime_error("a fault in a listener"); });
  stage.root().on<Rang>([&](auto&) { heard = true; });
  emit(Rang{});
  EXPECT_TRUE(heard);
}

struct Guest : Node {
  Guest(std::string name, std::string& log) : log(log) { this->name(std::move(name)); }
  void entered() override { log += name() + " in "; }
  void left() override { log += name() + " out "; }
  std::string& log;
};

TEST_F(OnStage, noticesReachASubtreeParentsFirstInsideTheCall) {
  std::string log;
  auto family = std::make_unique<Guest>("a", log);
  family->add<Guest>("b", log).add<Guest>("c", log);
  family->add<Guest>("d", log);
  EXPECT_EQ(log, "");

  Node& a = stage.root().adopt(std::move(family));
  EXPECT_EQ(log, "a in b in c in d in ");

  log.clear();
  a.moveTo(stage);
  a.raise();
  EXPECT_EQ(log, "");

  std::unique_ptr<Node> kept = a.takeOff();
  EXPECT_EQ(log, "a out b out c out d out ");
  EXPECT_FALSE(kept->ended());
}

TEST_F(OnStage, aHookMayChangeTheFamily) {
  std::string log;
  Node& parent = stage.root().add();
  auto child = std::make_unique<Guest>("child", log);
  Node& added = *child;
  added.onEntered(added, [&] { added.remove(); });
  parent.adopt(std::move(child));
  EXPECT_EQ(log, "child in child out ");
  EXPECT_EQ(parent.children(), 0);
}

TEST_F(OnStage, whatIsRemovedBeforeItWasAddedStaysOffTheStage) {
  std::string log;
  auto guest = std::make_unique<Guest>("late", log);
  guest->remove();
  Node& refused = stage.root().adopt(std::move(guest));
  EXPECT_TRUE(refused.ended());  // and is freed after the step
  EXPECT_EQ(stage.root().children(), 0);
  EXPECT_EQ(log, "");
}

TEST_F(OnStage, boundsAreThoseOfTheChildren) {
  Node& box = stage.root().add();
  box.position(10, 20);
  box.add();  // covers nothing
  EXPECT_EQ(box.bounds(), (Rect{10, 20, 0, 0}));

  Node& fill = box.add<Fill>(30, 40);
  fill.position(5, 5);
  fill.visible(false);
  EXPECT_EQ(box.bounds(), (Rect{15, 25, 30, 40}));

  box.scale(-2, 1);
  EXPECT_EQ(box.width(), 60);
  box.width(90);
  EXPECT_EQ(box.scaleX(), -3);  // still mirrored
  EXPECT_EQ(box.height(), 40);
}

TEST_F(Drawn, whatLiesUnderSomethingThatHidesAllNeedsNoPicture) {
  const uint8_t white[] = {255, 255, 255, 255};
  Picture paper(std::make_shared<Texture>(1, 1, white));
  paper.isOpaque = true;
  Node& bird = stage.root().add<Fill>(800, 450, 0xFF0000);
  Node& panel = stage.root().add<Image>(paper);
  panel.size(800, 450);
  const auto isSeen = [&] {
    takeRedraw();
    bird.x(bird.x() + 1);
    return takeRedraw();
  };
  EXPECT_FALSE(isSeen());
  EXPECT_TRUE(bird.shown());
  panel.x(1);  // an edge is free
  EXPECT_TRUE(isSeen());
  panel.x(0);
  EXPECT_FALSE(isSeen());
  panel.alpha(0.5f);
  EXPECT_TRUE(isSeen());
  panel.alpha(1);
  panel.scaleX(0);  // as a card that turns
  EXPECT_TRUE(isSeen());
  panel.size(800, 450);
  stage.screen(1000, 450);
  EXPECT_TRUE(isSeen());
  stage.screen(800, 450);
  EXPECT_FALSE(isSeen());
  panel.visible(false);
  EXPECT_TRUE(takeRedraw());
  EXPECT_EQ(window.screenshot().color(400, 200), 0xFF0000u);
}

TEST_F(OnStage, aPointGoesToTheStageAndBack) {
  Node& outer = stage.root().add();
  Node& inner = outer.add();
  outer.position(100, 50);
  outer.rotation(1);
  inner.pivot(7, 3);
  inner.scale(2, -0.5f);
  Point there = inner.toStage({4, 9});
  EXPECT_NEAR(inner.fromStage(there).x, 4, 1e-4);
  EXPECT_NEAR(inner.fromStage(there).y, 9, 1e-4);
}

TEST_F(OnStage, theOtherSideOfTheStageGrows) {
  int told = 0;
  stage.onResize(stage, [&] { ++told; });
  struct {
    int width, height;
    float logicalWidth, logicalHeight;
  } screens[] = {{1920, 1080, 800, 450}, {2560, 1350, 853, 450}, {1200, 800, 800, 533}};
  for (auto& screen : screens) {
    stage.screen(screen.width, screen.height);
    EXPECT_EQ(stage.width(), screen.logicalWidth);
    EXPECT_EQ(stage.height(), screen.logicalHeight);
  }
  EXPECT_EQ(told, 2);
}

TEST_F(OnStage, theTargetHearsFirstThenItsParentsUntilStopped) {
  std::string heard;
  Node& panel = stage.root().add();
  Node& button = panel.add<Fill>(100, 100);
  stage.onTouch([&](Touch&) { heard += 's'; });
  panel.onTouch([&](Touch& touch) {
    heard += 'p';
    if (touch.phase == Phase::Moved) touch.stop();
  });
  button.onTouch([&](Touch& touch) {
    heard += 'b';
    if (touch.phase == Phase::Began)
      panel.onTouch([&](Touch&) { heard += 'n'; });  // joins too late for this phase
  });
  press({10, 10});
  EXPECT_EQ(heard, "bps");
  heard.clear();
  move({300, 300});  // it stays with the node where it began
  EXPECT_EQ(heard, "bpn");
}

TEST_F(OnStage, whoeverFollowsAFingerHearsOfItsEnd) {
  std::vector<Phase> heard;
  Node& panel = stage.root().add();
  panel.add<Fill>(100, 100).onTouch([](Touch& touch) {
    if (touch.phase == Phase::Ended) touch.stop();
  });
  panel.onTouch([&](Touch& touch) { heard.push_back(touch.phase); });
  press({10, 10});
  lift({10, 10});
  EXPECT_EQ(heard, (std::vector{Phase::Began, Phase::Cancelled}));
}

TEST_F(OnStage, whoTakesATouchOverHearsItAlone) {
  std::vector<Phase> button, board;
  Node& panel = stage.root().add();
  Node& inner = panel.add<Fill>(100, 100);
  inner.onTouch([&](Touch& touch) { button.push_back(touch.phase); });
  panel.onTouch([&](Touch& touch) {
    board.push_back(touch.phase);
    if (touch.phase == Phase::Moved) stage.takeOver(touch.finger, panel);
  });
  press({10, 10});
  move({30, 10});
  lift({50, 10});
  EXPECT_EQ(button, (std::vector{Phase::Began, Phase::Moved, Phase::Cancelled}));
  EXPECT_EQ(board, (std::vector{Phase::Began, Phase::Moved, Phase::Ended}));
}

TEST_F(OnStage, whatTakesATouch) {
  Node& below = stage.root().add<Fill>(100, 100);
  Node& above = stage.root().add<Fill>(100, 100);
  Node* target = nullptr;
  stage.onTouch([&](Touch& touch) { target = touch.target; });

  above.alpha(0);
  tap({50, 50});
  EXPECT_EQ(target, &above);  // transparent, but there
  above.clip(Rect{0, 0, 100, 20});
  tap({50, 50});
  EXPECT_EQ(target, &below);
  below.touchable(false);
  tap({50, 50});
  EXPECT_EQ(target, &stage);
  above.visible(false);
  tap({50, 10});
  EXPECT_EQ(target, &stage);

  target = nullptr;
  stage.system().add<Fill>(100, 100);
  tap({50, 50});
  EXPECT_EQ(target, nullptr);  // nobody on the stage hears of the system's touches
}

TEST_F(OnStage, theVeryEdgeOfTheScreenTakesTouchesToo) {
  int touches = 0;
  stage.onTouch([&](Touch&) { ++touches; });
  tap({stage.width(), stage.height()});
  EXPECT_EQ(touches, 2);
}

TEST_F(OnStage, aMouseHoversAndLeaves) {
  std::vector<Phase> heard;
  Node& button = stage.root().add<Fill>(100, 100);
  button.onTouch([&](Touch& touch) { heard.push_back(touch.phase); });
  stage.touch(0, Phase::Hover, {10, 10});
  stage.touch(0, Phase::Hover, {200, 10});
  stage.touch(0, Phase::Hover, {210, 10});
  EXPECT_EQ(heard, (std::vector{Phase::Hover, Phase::Left}));
}

TEST_F(OnStage, theInnermostNodeThatAsksHasTheCursor) {
  Node& road = stage.root().add<Fill>(400, 100);
  Node& cart = road.add<Fill>(100, 100);
  cart.add<Fill>(50, 50);
  cart.cursor("img/sword.png");
  road.cursor("hand");
  auto over = [&](Point at) {
    stage.touch(0, Phase::Hover, at);
    return stage.cursorNow();
  };
  EXPECT_EQ(over({10, 10}), "img/sword.png");
  EXPECT_EQ(over({200, 10}), "hand");
  EXPECT_EQ(over({500, 10}), "");
  over({10, 10});
  cart.remove();
  EXPECT_EQ(stage.cursorNow(), "hand");
}

TEST_F(OnStage, timersCountStepsAndStandStillInTheBackground) {
  int ticks = 0, seconds = 0, waits = 0;
  stage.every(100ms, [&] { ++ticks; });
  stage.steadyClock().every(stage, 1000ms, [&] { ++seconds; });
  stage.after(500ms, [&] { ++waits; });
  stage.pass(1s);
  EXPECT_EQ(ticks, 10);
  EXPECT_EQ(waits, 1);
  stage.background(true);
  stage.pass(5s);
  EXPECT_EQ(ticks, 10);
  EXPECT_EQ(seconds, 6);
}

TEST_F(OnStage, anInnerClockStopsByItself) {
  Clock effects(stage.clock());
  int effect = 0, frames = 0;
  effects.onFrame(stage, [&] { ++effect; });
  stage.onFrame([&] { ++frames; });
  stage.steps(3);
  effects.stop();
  stage.steps(3);
  EXPECT_EQ(effect, 3);
  EXPECT_EQ(frames, 6);
}

struct Board : Node {
  void layOut() override { ++laidOut; }
  int laidOut = 0;
};

TEST_F(OnStage, aChangedControlIsLaidOutOnceAStep) {
  Board& board = stage.root().add<Board>();
  for (int i = 0; i < 5; ++i) board.layOutLater();
  EXPECT_EQ(board.laidOut, 0);
  stage.step();
  EXPECT_EQ(board.laidOut, 1);
  board.layOutLater();
  board.width();  // whoever measures sees the new state
  stage.step();
  EXPECT_EQ(board.laidOut, 2);
}

}  // namespace
