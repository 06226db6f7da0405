/*
 * Works the widgets by touches and reads back what they tell their listeners. A press, moves and a
 * lift make the gesture, and the time that passes afterwards lets the movement settle, so the
 * length of a wait is part of what is tested. The countdown is driven by a made-up clock and by
 * TimeUpdate events instead.
 */
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/ui/CallOutList.h"
#include "game/ui/CallOutMobile.h"
#include "game/ui/ComboList.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/PopMenu.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SelectorMobile.h"
#include "game/ui/TimerText.h"
#include "tests/ui/WithCommonParts.h"

namespace {

class WidgetsTest : public WithCommonParts {
 protected:
  // One unit a step, so that no movement counts as a flick.
  void dragSlowly(Point from, Point way) {
    press(from);
    float length = way.length();
    // A way shorter than one unit never enters the loop, so a length of zero divides nothing.
    for (float gone = 1; gone <= length; ++gone) {
      move(from + way * (gone / length));
      stage.step();
    }
    lift(from + way);
    stage.pass(2s);
  }
};

TEST_F(WidgetsTest, aCarouselGoesOnWhenItIsDraggedFarEnough) {
  auto& levels = stage.root().add<SelectorMobile>(532.f, 300.f, 225.f);
  for (int i = 0; i < 10; ++i) levels.addItem(std::make_unique<Fill>(100.f, 35.f));
  std::vector<int> settled;
  levels.onChange([&](int level) { settled.push_back(level); });
  levels.scrollToIndex(3, true);
  EXPECT_EQ(levels.nowIndex(), 3);

  // 37 units are too few to turn it and it goes back to 3; 38 are enough, in either direction.
  dragSlowly({266, 200}, {-37, 0});
  dragSlowly({266, 200}, {-38, 0});
  dragSlowly({266, 200}, {38, 0});
  EXPECT_EQ(settled, (std::vector{3, 4, 3}));

  press({266, 200});  // a flick is short
  // 20 units in all, less than a slow drag needs.
  move({256, 200});
  lift({246, 200});
  stage.pass(2s);
  tap({500, 20});  // the neighbour
  stage.pass(2s);
  EXPECT_EQ(settled, (std::vector{3, 4, 3, 4, 5}));

  levels.scrollToIndex(0, true);
  levels.turnLeft();
  EXPECT_EQ(levels.nowIndex(), 0);
}

TEST_F(WidgetsTest, eachOfTwoQuickFlicksTurnsACarousel) {
  auto& levels = stage.root().add<SelectorMobile>(532.f, 300.f, 225.f);
  for (int i = 0; i < 10; ++i) levels.addItem(std::make_unique<Fill>(100.f, 35.f));
  for (int flick = 0; flick < 2; ++flick) {
    press({266, 200});
    move({256, 200});
    lift({246, 200});
    stage.pass(100ms);  // it is still on its way
  }
  // The second flick counts from where the first was heading, not from where the carousel is.
  EXPECT_EQ(levels.nowIndex(), 2);
}

TEST_F(WidgetsTest, aListInACarouselScrollsWithoutTurningIt) {
  auto& levels = stage.root().add<SelectorMobile>(532.f, 300.f, 225.f);
  for (int i = 0; i < 10; ++i) levels.addItem(std::make_unique<Fill>(100.f, 35.f));
  auto& words = levels.add<Scroller>();
  words.size(532, 200);
  words.content().add<Fill>(532.f, 900.f);
  press({266, 150});
  // The first move goes 8 sideways and only 2 down, the rest mostly down: the start alone must not
  // turn the carousel.
  for (const Point at : {Point{258, 148}, Point{252, 120}, Point{252, 60}}) move(at);
  lift({252, 60});
  stage.pass(2s);
  EXPECT_EQ(levels.nowIndex(), 0);
  EXPECT_GT(words.scrolled().y, 0);
}

TEST_F(WidgetsTest, aBoardFoldsBySwipeAlsoWhileItCannotBeDragged) {
  Node& paper = stage.root().add<Fill>(200.f, 230.f);
  auto& board = stage.root().add<CallOutMobile>(paper, 30.f);
  board.swapEnabled = false;
  auto swipe = [&](float by) {
    press({100, 10});
    move({100, 10 + by / 2});
    lift({100, 10 + by});
  };
  // A short swipe is enough to fold the paper from 230 to 30, and the same way back unfolds it.
  swipe(14);
  stage.pass(200ms);
  EXPECT_NEAR(board.rato(), 0.5f, 0.05f);  // 200 units take 0.4 seconds
  stage.pass(300ms);
  EXPECT_EQ(paper.height(), 30);
  swipe(-14);
  stage.pass(500ms);
  EXPECT_EQ(paper.height(), 230);

  board.swapEnabled = true;
  dragSlowly({100, 200}, {0, -110});
  EXPECT_EQ(board.rato(), 0);
}

TEST_F(WidgetsTest, aDropDownTellsWhatWasChosen) {
  auto& kinds = stage.root().add<CallOutList>(280.f, 180.f, 40.f);
  int changes = 0;
  kinds.onChange([&] { ++changes; });
  tap({100, 20});
  EXPECT_FALSE(kinds.isOpen());  // it has nothing to offer

  // The second argument is a prompt: while it shows, the selected text is empty. Blanks around an
  // option are cut off.
  kinds.dataProvider({"请选择", " 充值 ", "建议"}, "请选择");
  tap({100, 20});
  EXPECT_TRUE(kinds.isOpen());
  EXPECT_EQ(kinds.getSelectedText(), "");
  tap({100, 95});
  EXPECT_FALSE(kinds.isOpen());
  EXPECT_EQ(kinds.getSelectedText(), "充值");
  tap({100, 20});
  tap({100, 95});  // the same once more
  EXPECT_EQ(changes, 1);
  tap({100, 20});
  tap({600, 400});  // somewhere else
  EXPECT_FALSE(kinds.isOpen());
}

TEST_F(WidgetsTest, anOptionIsGivenUpByASecondTap) {
  loadNow({layout("UIComboListItem")});
  auto& options = stage.root().add<ComboList>();
  options.size(233, 150);
  options.data({"四倍", "八倍", "十六倍", "三十二倍"});
  std::vector<int> chosen;
  options.onSelect([&](int index) { chosen.push_back(index); });
  // These are rows 2, 3, 3 and 1, counted from 0. The second tap on row 3 takes the choice back,
  // which is told as -1.
  for (float y : {90, 130, 130, 50}) tap({100, y});
  EXPECT_EQ(chosen, (std::vector{2, 3, -1, 1}));
  EXPECT_TRUE(options.row(1)->find("img_dagou")->visible());
  EXPECT_FALSE(options.row(3)->find("img_dagou")->visible());
}

TEST_F(WidgetsTest, aMenuActsAndClosesAtTheNextTouch) {
  std::string chosen;
  auto open = [&] {
    showMenu(stage, {780, 440}, {{"查看", [&] { chosen += "look "; }}, {"私聊", [&] { chosen += "talk "; }}});
  };
  open();
  EXPECT_EQ(mainView().popLayer.child(0).bounds(stage).right(), 800);  // it stays on the screen
  EXPECT_EQ(mainView().popLayer.child(0).bounds(stage).bottom(), 450);
  tap({760, 430});
  EXPECT_EQ(chosen, "talk ");
  EXPECT_EQ(mainView().popLayer.children(), 0);
  open();
  tap({100, 100});
  EXPECT_EQ(chosen, "talk ");
  EXPECT_EQ(mainView().popLayer.children(), 0);
}

TEST_F(WidgetsTest, noLatePanelCoversAMenu) {
  const int early = newWish();
  bool isChosen = false;
  showMenu(stage, {100, 100}, {{"查看", [&] { isChosen = true; }}});
  // It would take a tap anywhere on the stage, but its wish is older than the menu, so it must go
  // beneath.
  showPanel(std::make_unique<Fill>(800, 450), {.wish = early});
  tap({150, 100});
  EXPECT_TRUE(isChosen);
}

TEST_F(WidgetsTest, aCountdownFollowsTheSecondTick) {
  int64_t now = 1'000'000;
  driveWallClock([&] { return now; });
  setServerTime(5'000'000);
  Label& label = stage.root().add<Label>();
  int over = 0;
  TimerText timer(label, [&] { ++over; });
  timer.countDownTo(5'002'000);
  EXPECT_EQ(label.text(), "00:00:02");
  now += 1000;
  emit(TimeUpdate{});
  EXPECT_EQ(label.text(), "00:00:01");
  now += 1000;
  emit(TimeUpdate{});
  // A tick after the end must not report it again.
  emit(TimeUpdate{});
  EXPECT_FALSE(label.visible());
  EXPECT_EQ(over, 1);

  timer.countUpFrom(serverTime() - 10 * SECOND);
  now += HOUR;  // somebody sets the device's clock
  // The server time was 5'002'000, so counting began at 4'992'000; now 15 seconds have passed, and
  // the hour on the device's clock does not matter.
  setServerTime(5'007'000);
  emit(TimeUpdate{});
  EXPECT_EQ(label.text(), "00:00:15");
  // The clock reads a local variable, so it must be taken out before the test ends.
  driveWallClock(nullptr);
}

}  // namespace
