/*
 * Checks the layout arithmetic of columns, strips and tile grids. Each test hands sizes and an
 * area to arrange and compares the places that come back. No stage takes part, so the expected
 * numbers follow from sizes, gaps and padding alone.
 */
#include "engine/controls/Arrangement.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

std::vector<Point> corners(const Arranged& arranged) {
  std::vector<Point> corners;
  for (const Rect& row : arranged.rows) corners.push_back({row.x, row.y});
  return corners;
}

TEST(Arrangement, aColumn) {
  std::vector<Size> rows(3, {100, 60});
  // 20 + 3 * 60 + 2 * 32 = 264, so the whole may be longer than the area of 200.
  Arranged arranged = column({.gap = 32, .padding = {.top = 20}}).arrange(rows, {100, 200});
  EXPECT_THAT(corners(arranged), ElementsAre(Point{0, 20}, Point{0, 112}, Point{0, 204}));
  EXPECT_EQ(arranged.whole, (Size{100, 264}));

  // Padding runs left, top, right, bottom: x is 200 - 20 - 50 = 130, y is 100 - 5 - 70 = 25.
  LineOptions options{.padding = {10, 0, 20, 5}, .across = Spot::End, .along = Spot::End};
  arranged = column(options).arrange({{50, 30}, {40, 40}}, {200, 100});
  EXPECT_THAT(corners(arranged), ElementsAre(Point{130, 25}, Point{140, 55}));

  options.across = Spot::Stretched;
  // Without room to end in, the row starts at 0 and not above it.
  EXPECT_EQ(column(options).arrange({{50, 30}}, {200, 0}).rows[0], (Rect{10, 0, 170, 30}));
}

TEST(Arrangement, aStrip) {
  LineOptions options{.gap = 5, .padding = {.left = 3}, .across = Spot::Middle, .along = Spot::Middle};
  // Of 200 - 3 - 95 = 102 free, half goes in front: 3 + 51 = 54.
  Arranged arranged = strip(options).arrange({{50, 20}, {40, 40}}, {200, 100});
  EXPECT_THAT(corners(arranged), ElementsAre(Point{54, 40}, Point{109, 30}));
  EXPECT_EQ(arranged.whole, (Size{98, 40}));
}

TEST(Arrangement, tilesInAWindow) {
  TileOptions options{.gap = 10, .across = Spot::Middle};
  auto places = [&](size_t count) {
    return corners(tiles(options).arrange(std::vector<Size>(count, {80, 80}), {330, 0}));
  };
  EXPECT_THAT(places(1), ElementsAre(Point{125, 0}));  // a single one stands in the middle
  // Two tiles keep the columns of a full line of three; centred by themselves they would start at
  // 80.
  EXPECT_THAT(places(2), ElementsAre(Point{35, 0}, Point{125, 0}));
  EXPECT_THAT(places(4), ElementsAre(Point{35, 0}, Point{125, 0}, Point{215, 0}, Point{35, 90}));
  EXPECT_THAT(places(0), ElementsAre());
}

TEST(Arrangement, pagesOfTiles) {
  TileOptions options{.gap = 10, .across = Spot::Middle, .pages = Pages::Sideways};
  std::vector<Size> seven(7, {80, 80});
  // One line of three fits a page, so the seventh tile opens the third: 2 * 330 + 35 = 695.
  Arranged arranged = tiles(options).arrange(seven, {330, 100});
  EXPECT_EQ(arranged.rows[6], (Rect{695, 0, 80, 80}));
  EXPECT_EQ(arranged.whole, (Size{990, 100}));
  EXPECT_EQ(tiles(options).arrange(seven, {330, 190}).whole, (Size{660, 190}));  // two lines to a page

  options.pages = Pages::Down;
  arranged = tiles(options).arrange(seven, {330, 100});
  EXPECT_EQ(arranged.rows[6], (Rect{35, 200, 80, 80}));
  EXPECT_EQ(arranged.whole, (Size{330, 300}));
}

}  // namespace
