/*
 * Drives a List by hand on a stage and checks which rows it makes, where they stand, what is
 * selected and how far it has scrolled. The rows report back: show() gives each a height equal to
 * its number, made counts constructions, and choices collects what onSelect passes on. A test
 * usually changes the data, lets the stage step and then reads rows and offsets, which follow from
 * a window 100 units high unless the test resizes it.
 */
#include "engine/controls/List.h"

#include <gmock/gmock.h>

#include <numeric>

#include "tests/engine/OnStage.h"

namespace {

using testing::ElementsAre;

int made = 0;

struct Line : Fill {  // as high as its number says
  Line() : Fill(100, 20) { ++made; }
  // The fault comes before anything is set, so a row given a negative number keeps the shown it
  // had.
  void show(int height) {
    if (height < 0) throw std::runtime_error("a fault in a row");
    this->height(static_cast<float>(height));
    shown = height;
  }
  void selected(bool selected) { lit = selected; }
  int shown = 0;
  bool lit = false;
};

class ListTest : public OnStage {
 protected:
  ListTest() {
    made = 0;
    list.size(100, 100);
    list.onSelect([this](int index) { choices.push_back(index); });
  }
  // Steps first so that pending changes reach the rows. The map then sorts them by y, whatever
  // their index. Rows for which row() gives null are left out, and two rows at the same y would
  // count as one.
  std::vector<int> shown() {  // from above
    stage.step();
    std::map<float, int> lines;
    for (int i = 0; i < list.count(); ++i)
      if (Line* line = list.row(i)) lines[line->y()] = line->shown;
    std::vector<int> shown;
    for (auto [y, line] : lines) shown.push_back(line);
    return shown;
  }

  List<Line, int>& list = stage.root().add<List<Line, int>>();
  std::vector<int> choices;
};

TEST_F(ListTest, rowsServeAgainWhenTheyLeaveTheWindow) {
  list.data(std::vector(10000, 20));
  stage.step();
  EXPECT_EQ(list.farthest().y, 199900);
  // 37 is no multiple of 20, so the window often cuts rows at both ends: at 37 it reaches from row
  // 1 to row 6. Seven leaves one to spare, while 55 stops down the list would need many more if
  // rows were not used again.
  for (float y = 0; y < 2000; y += 37) {
    list.scrollTo({0, y});
    stage.step();
  }
  EXPECT_LE(made, 7);
}

TEST_F(ListTest, keptRowsKeepTheirData) {
  list.keepRows();
  list.data(std::vector(50, 20));
  stage.step();
  // With keepRows() even the last row exists while it is far below the window, and scrolling must
  // not exchange it for another.
  Line* last = list.row(49);
  EXPECT_EQ(made, 50);
  list.scrollTo(list.farthest());
  stage.step();
  EXPECT_EQ(list.row(49), last);
  EXPECT_EQ(last->y(), 980);
}

TEST_F(ListTest, rowsOfDifferentHeights) {
  for (bool keep : {false, true}) {
    list.keepRows(keep);
    list.data({10, 40, 30, 50, 60, 70});
    stage.step();
    EXPECT_EQ(list.row(3)->y(), 80);
    // 10000 is held to the end. Heights are set in show(), so the lower rows must have appeared
    // before the end is certain; the second request then lands at 260 − 100 = 160.
    list.scrollTo({0, 10000});
    stage.step();
    stage.step();
    list.scrollTo({0, 10000});
    stage.step();
    EXPECT_EQ(list.row(5)->y(), 190) << keep;
    EXPECT_EQ(list.scrolled().y, 160) << keep;
  }
}

// As a chat does, whose latest line may take two.
TEST_F(ListTest, itFindsRowsThatNobodyHasMeasured) {
  list.data({20, 20, 20, 20, 20, 90, 70, 85});
  list.scrollToRow(7);
  stage.step();
  EXPECT_EQ(list.scrolled().y, list.farthest().y);
  // The heights add up to 345, so the end is 245 and row 7 spans 260 to 345, flush with the
  // window's lower edge.
  EXPECT_EQ(list.row(7)->y() + 85, list.scrolled().y + 100);
}

TEST_F(ListTest, whoIsChosenFromCodeIsSeen) {
  list.data(std::vector(50, 20));
  list.select(2);
  stage.step();
  EXPECT_EQ(list.scrolled().y, 0) << "he was already";
  list.select(30);
  stage.step();
  EXPECT_EQ(list.scrolled().y, 560);
  const Line& revealed = list.reveal(40);
  EXPECT_EQ(&revealed, list.row(40));
  EXPECT_EQ(list.scrolled().y, 760);

  list.data(std::vector(50, 20));
  list.select(30);
  list.size(100, 200);  // a list gets its room when it has its data
  stage.step();
  // Centring row 30 in 200 units gives 600 − 90 = 510, taken back to 500 so that no row is cut at
  // the top. Had the list scrolled at select(), with the old height, 560 would stand here.
  EXPECT_EQ(list.scrolled().y, 500);

  list.data(std::vector(50, 20));
  list.select(30);
  for (int i = 0; i < 10; ++i) list.insert(0, 20);
  list.erase(0);
  stage.step();
  // Ten before him and one gone make him row 39: 780 − 90 = 690, again taken back to a whole row.
  EXPECT_EQ(list.scrolled().y, 680) << "others have come before him";

  std::vector<int> lines(50);
  std::iota(lines.begin(), lines.end(), 20);
  list.data(lines);
  list.select(30);
  stage.step();
  list.scrollTo({});
  list.regroup(lines);
  stage.step();
  EXPECT_EQ(list.selected(), 30);
  EXPECT_EQ(list.scrolled().y, 0) << "the player has gone on";

  list.select(45);
  std::ranges::reverse(lines);
  list.regroup(lines);
  stage.step();
  // Reversed, row 45 of 50 becomes row 4. It begins at 69 + 68 + 67 + 66 = 270, below a window of
  // 200 at the top, so the list must have followed him.
  EXPECT_TRUE(list.row(4)) << "he stands elsewhere now";
}

TEST_F(ListTest, singleRowsComeAndGo) {
  list.data({20, 21, 22});
  list.select(1);
  list.insert(0, 19);
  EXPECT_THAT(shown(), ElementsAre(19, 20, 21, 22));
  EXPECT_EQ(list.selected(), 2);
  EXPECT_TRUE(list.row(2)->lit);
  EXPECT_FALSE(list.row(1)->lit);

  list.erase(1);
  list.replace(2, 30);
  list.add(5);
  EXPECT_THAT(shown(), ElementsAre(19, 21, 30, 5));
  EXPECT_EQ(list.selected(), 1);
  list.erase(1);
  EXPECT_EQ(list.selected(), AnyList::NONE);
  // The row now in this place shows 30 and must not inherit the light of the erased one.
  EXPECT_FALSE(list.row(1)->lit);
}

TEST_F(ListTest, otherDataStartsAtTheTopAndChangedDataStays) {
  list.data(std::vector(50, 20));
  list.scrollTo({0, 300});
  list.select(16);
  list.refresh(std::vector(49, 20));
  stage.step();
  EXPECT_EQ(list.scrolled().y, 300);
  EXPECT_TRUE(list.row(16)->lit);
  list.refresh(std::vector(10, 20));
  // Ten rows leave 200 − 100 to scroll, so the old 300 is pulled in at once, without a step. Row
  // 16 is gone and the selection with it.
  EXPECT_EQ(list.scrolled().y, 100);
  EXPECT_EQ(list.selected(), AnyList::NONE);

  list.data(std::vector(50, 20));
  EXPECT_EQ(list.scrolled().y, 0);
}

TEST_F(ListTest, aTapSelects) {
  list.data(std::vector(50, 20));
  stage.step();
  tap({50, 30});
  tap({50, 30});
  EXPECT_TRUE(list.row(1)->lit);
  tap({50, 50});
  EXPECT_FALSE(list.row(1)->lit);
  // The second tap on row 1 changes nothing and so reports nothing.
  EXPECT_THAT(choices, ElementsAre(1, 2));

  list.choice(Choice::OneOrNone);
  tap({50, 50});
  EXPECT_THAT(choices, ElementsAre(1, 2, AnyList::NONE));
  list.choice(Choice::None);
  tap({50, 50});
  EXPECT_EQ(choices.size(), 3u);
}

struct Lamp : Fill {
  Lamp() : Fill(100, 20) {}
  void show(int) {}
  void lit(bool lit) { isLit = lit; }
  bool isLit = false;
};

TEST_F(ListTest, theMouseLightsTheRowThatItIsOver) {
  constexpr int MOUSE = 7;
  auto& lamps = stage.root().add<List<Lamp, int>>();
  lamps.size(100, 100);
  lamps.data({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
  const auto lit = [&] {
    stage.step();
    std::vector<int> rows;
    for (int i = 0; i < lamps.count(); ++i)
      if (Lamp* lamp = lamps.row(i); lamp && lamp->isLit) rows.push_back(i);
    return rows;
  };
  const auto point = [&](Point at) { stage.touch(MOUSE, Phase::Hover, at); };
  lamps.select(0);
  point({50, 50});
  EXPECT_THAT(lit(), ElementsAre(0, 2));
  lamps.erase(1);
  EXPECT_THAT(lit(), ElementsAre(0, 2)) << "another has come under it";
  lamps.scrollTo({0, 40});
  // 50 + 40 = 90 falls in row 4; row 0, still selected, has left the window.
  EXPECT_THAT(lit(), ElementsAre(4));
  lamps.scrollTo({});
  point({50, 5});
  point({200, 200});
  EXPECT_THAT(lit(), ElementsAre(0)) << "the selected one stays so";
  press({50, 50});
  EXPECT_THAT(lit(), ElementsAre(0));
  lift({200, 200});
  EXPECT_THAT(lit(), ElementsAre(0)) << "no finger leaves a light behind";

  point({50, 70});
  stage.touch(MOUSE, Phase::Began, {50, 70});
  // Dragging up by 40 scrolls by 40, so the pointer at 30 + 40 = 70 is still over row 3.
  stage.touch(MOUSE, Phase::Moved, {50, 30});
  EXPECT_THAT(lit(), ElementsAre(3)) << "what it drags goes along with its light";
  stage.touch(MOUSE, Phase::Ended, {50, 30});
  EXPECT_THAT(lit(), ElementsAre());
}

TEST_F(ListTest, whoIsSelectedStaysSoAmongOthers) {
  struct Guest {
    int id;
  };
  struct Seat : Fill {
    Seat() : Fill(100, 20) {}
    void show(const Guest&) {}
  };
  auto& guests = stage.root().add<List<Seat, Guest>>();
  guests.data({{1}, {2}, {3}});
  guests.select(1);
  // Guests have no equality to compare, so the same id marks the same guest: id 2 goes from place
  // 1 to place 3.
  guests.regroup({{4}, {3}, {5}, {2}});
  EXPECT_EQ(guests.selected(), 3);
  guests.regroup({{4}, {3}, {5}, {6}});
  EXPECT_EQ(guests.selected(), AnyList::NONE);
}

TEST_F(ListTest, aButtonInARowMayKeepItsTapForItself) {
  list.data(std::vector(50, 20));
  stage.step();
  list.row(0)->onTouch([](Touch& touch) {
    if (touch.phase == Phase::Ended) touch.stop();
  });
  tap({5, 5});
  EXPECT_THAT(choices, ElementsAre());
  stage.touch(1, Phase::Began, {5, 50});  // and the list goes on with any other finger
  stage.touch(1, Phase::Moved, {5, 20});
  EXPECT_EQ(list.scrolled().y, 30);
}

TEST_F(ListTest, scrollingSelectsNothing) {
  list.data(std::vector(50, 20));
  stage.step();
  press({50, 90});
  move({50, 40});
  lift({50, 40});
  EXPECT_GT(list.scrolled().y, 30);
  EXPECT_THAT(choices, ElementsAre());
}

TEST_F(ListTest, scrollsToARow) {
  list.data(std::vector(50, 20));
  list.scrollToRow(20);
  EXPECT_EQ(list.scrolled().y, 360);  // in the middle, and above it no row is cut through
  list.scrollToRow(49, 200ms);
  stage.pass(100ms);
  EXPECT_LT(list.scrolled().y, 900);
  stage.pass(200ms);
  // Centring row 49 would give 980 − 40 = 940, which lies beyond the end at 900.
  EXPECT_EQ(list.scrolled().y, 900);

  list.arrange(tiles({.pages = Pages::Sideways}));
  list.scrollToRow(12);  // five rows to a page
  // Row 12 is on page 12 / 5 = 2, and each page is 100 wide.
  EXPECT_EQ(list.scrolled(), (Point{200, 0}));
}

TEST_F(ListTest, aFailingRowDoesNotHideTheOthers) {
  list.data({20, -1, 22});
  stage.step();
  EXPECT_EQ(list.row(2)->shown, 22);
}

TEST_F(ListTest, rowsAreStretched) {
  list.arrange(column({.across = Spot::Stretched}));
  list.data({20, 20});
  list.size(250, 100);
  stage.step();
  EXPECT_EQ(list.row(1)->width(), 250);
  // Narrower again, since a row must not hold on to the widest size it had.
  list.size(150, 100);
  stage.step();
  EXPECT_EQ(list.row(1)->width(), 150);
}

}  // namespace
