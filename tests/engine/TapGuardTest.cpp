#include "engine/scene/TapGuard.h"

#include "engine/controls/Button.h"
#include "engine/controls/List.h"
#include "tests/engine/OnStage.h"

namespace {

constexpr Point MIDDLE{140, 120};  // of each button

class TapGuardTest : public OnStage {
 protected:
  Button& put(const std::string& name) {
    Button& button = stage.root().add<Button>();
    button.name(name);
    button.size(80, 40);
    button.position(100, 100);
    button.onTap([this, name] { taps += name + " "; });
    return button;
  }
  void tapTwice(milliseconds apart = 100ms) {
    for (int i = 0; i < 2; ++i) {
      guard.touch(0, Phase::Began, MIDDLE);
      stage.step();
      guard.touch(0, Phase::Ended, MIDDLE);
      stage.step();  // whatever moves has its new place when it is drawn
      guard.drawn();
      stage.pass(apart);
    }
  }

  TapGuard guard;
  std::string taps;
};

}  // namespace

TEST_F(TapGuardTest, theSecondTapMeansWhatTheFirstOneMet) {
  put("below");
  Button& above = put("above");
  above.onTap([&above] { above.remove(); });
  tapTwice();
  EXPECT_EQ(taps, "above ");
  stage.pass(200ms);
  tapTwice();
  EXPECT_EQ(taps, "above below below ") << "it is as quick as before on what stays";
}

TEST_F(TapGuardTest, whoeverHasSeenWhatCameUpMayTapIt) {
  put("below");
  Button& above = put("above");
  above.onTap([&above] { above.remove(); });
  tapTwice(400ms);
  EXPECT_EQ(taps, "above below ");
}

// As in a shop, whose question lies over the button that has opened it.
TEST_F(TapGuardTest, anEvenPaceIsNoDoubleTap) {
  Button& goods = put("goods");
  goods.onTap([&] {
    stage.steadyClock().after(stage, 100ms, [&] {  // on a slow device
      Button& yes = put("yes");
      yes.onTap([&yes] { yes.remove(); });
    });
  });
  for (int i = 0; i < 6; ++i) {
    guard.touch(0, Phase::Began, MIDDLE);
    stage.pass(50ms);
    guard.touch(0, Phase::Ended, MIDDLE);
    for (int frame = 0; frame < 19; ++frame) {  // 2.7 taps a second
      guard.drawn();
      stage.step();
    }
  }
  EXPECT_EQ(taps, "goods yes goods yes goods yes ");
}

TEST_F(TapGuardTest, whatComesUpLateIsSeenBeforeItIsTapped) {
  put("below");
  tapTwice(500ms);
  put("question");
  guard.touch(0, Phase::Began, MIDDLE);  // it was aimed at what was there
  guard.touch(0, Phase::Ended, MIDDLE);
  guard.drawn();
  stage.pass(100ms);
  guard.touch(0, Phase::Began, MIDDLE);
  guard.touch(0, Phase::Ended, MIDDLE);
  EXPECT_EQ(taps, "below below ");
  stage.pass(250ms);
  guard.touch(0, Phase::Began, MIDDLE);
  guard.touch(0, Phase::Ended, MIDDLE);
  EXPECT_EQ(taps, "below below question ");
}

TEST_F(TapGuardTest, aFingerThatWasLiftedUnseenCountsAgain) {
  put("below");
  Button& above = put("above");
  above.onTap([&above] { above.remove(); });
  tapTwice(0ms);
  guard.touch(0, Phase::Began, MIDDLE);  // ignored, and its end is lost
  stage.pass(400ms);
  tapTwice();
  EXPECT_EQ(taps, "above below below ");
}

TEST_F(TapGuardTest, aButtonThatIsMadeAnewIsTheSame) {
  Button& first = put("row");
  first.onTap([&] {
    first.remove();
    put("row");
  });
  tapTwice();
  EXPECT_EQ(taps, "row row ");
}

// ---- Rows that move up

namespace {

struct Guest {
  int id;
  int greetings = 0;
};
std::function<void(int guest)> greeted;

struct GuestRow : Node {
  GuestRow() {
    button.size(200, 40);
    button.onTap([this] { greeted(id); });
  }
  void show(const Guest& guest) {
    id = guest.id;
    button.caption(std::to_string(guest.greetings));
  }
  Button& button = add<Button>();
  int id = 0;
};

class RowsTest : public TapGuardTest {
 protected:
  RowsTest() {
    list.position(40, 100);
    list.size(200, 200);
    list.data({{1}, {2}, {3}, {4}});
    stage.step();
    greeted = [this](int guest) {
      met += std::to_string(guest) + " ";
      receive(guest);
    };
  }
  ~RowsTest() override { greeted = nullptr; }

  void leave() {
    std::vector<Guest> others = list.data();
    others.erase(others.begin());
    list.refresh(others);
  }

  List<GuestRow, Guest>& list = stage.root().add<List<GuestRow, Guest>>();
  std::function<void(int guest)> receive = [](int) {};
  std::string met;
};

}  // namespace

TEST_F(RowsTest, aSecondTapDoesNotHitWhoeverMovesUp) {
  receive = [this](int) { leave(); };
  tapTwice();
  EXPECT_EQ(met, "1 ");
  stage.pass(300ms);
  tapTwice(400ms);
  EXPECT_EQ(met, "1 2 3 ") << "whoever has seen the next one is no slower";
}

TEST_F(RowsTest, noTapIsLostOnARowThatOnlyChanges) {
  receive = [this](int guest) { list.replace(0, {guest, list.data().front().greetings + 1}); };
  for (int i = 0; i < 5; ++i) tapTwice(20ms);
  EXPECT_EQ(list.data().front().greetings, 10);
}

TEST_F(RowsTest, aFingerThatLiesThereMeansWhomItTouched) {
  guard.touch(0, Phase::Began, MIDDLE);
  leave();
  stage.pass(500ms);
  guard.touch(0, Phase::Ended, MIDDLE);
  EXPECT_EQ(met, "");
  guard.drawn();
  stage.pass(300ms);
  tapTwice(400ms);
  EXPECT_EQ(met, "2 2 ");
}

TEST_F(TapGuardTest, swipesFollowEachOtherAsFastAsTheyCan) {
  Node& list = stage.root().add<Fill>(300, 300);
  int began = 0;
  list.onTouch([&](const Touch& touch) { began += touch.phase == Phase::Began; });
  for (int i = 0; i < 3; ++i) {
    guard.touch(0, Phase::Began, MIDDLE);
    guard.touch(0, Phase::Moved, {140, 20});
    guard.touch(0, Phase::Ended, {140, 20});
    list.add<Fill>(300, 300);  // another row below the finger
    stage.step();
  }
  EXPECT_EQ(began, 3);
}

TEST_F(TapGuardTest, whoeverMissesMayTapAgainBeside) {
  put("below");
  Node& menu = put("menu");
  menu.position(MIDDLE.x + 15, menu.y());
  const auto tapAt = [&](Point at) {
    guard.touch(0, Phase::Began, at);
    stage.step();
    guard.touch(0, Phase::Ended, at);
    stage.step();
    guard.drawn();
    stage.pass(600ms);
  };
  tapAt(MIDDLE);
  tapAt(MIDDLE + Point{20, 0});
  EXPECT_EQ(taps, "below menu ");
}

TEST_F(TapGuardTest, aSecondFingerIsNone) {
  put("one");
  put("other").x(300);
  const Point other = MIDDLE + Point{200, 0};
  guard.touch(0, Phase::Began, MIDDLE);
  guard.touch(1, Phase::Began, other);
  guard.touch(1, Phase::Moved, other);
  guard.touch(0, Phase::Ended, MIDDLE);
  guard.touch(1, Phase::Ended, other);
  EXPECT_EQ(taps, "one ");

  stage.pass(2s);
  guard.touch(0, Phase::Began, MIDDLE);
  guard.letGo();  // it is lifted over another program
  guard.touch(1, Phase::Began, other);
  guard.touch(1, Phase::Ended, other);
  EXPECT_EQ(taps, "one other ");

  stage.pass(2s);
  guard.touch(0, Phase::Began, MIDDLE);  // and its end is lost
  stage.pass(10s);
  guard.touch(1, Phase::Began, other);
  guard.touch(1, Phase::Ended, other);
  EXPECT_EQ(taps, "one other other ");
}
