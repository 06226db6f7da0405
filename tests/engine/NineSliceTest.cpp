/*
 * Stretches a picture whose colours number its columns and rows, then reads screenshots to see
 * which column or row lands where. ruler() writes the numbers as colour, columns() turns colour
 * back into numbers, and the slice keeps 10 columns on each side apart from the 20 in the middle.
 */
#include "engine/scene/NineSlice.h"

#include "tests/engine/OnStage.h"

namespace {

// 40 wide, 12 high: every column has a red of its own, every row a green.
Picture ruler() {
  std::vector<uint8_t> pixels;
  for (int y = 0; y < 12; ++y)
    for (int x = 0; x < 40; ++x)
      for (int channel : {(x + 1) * 5, (y + 1) * 20, 0, 255}) pixels.push_back(static_cast<uint8_t>(channel));
  return Picture(std::make_shared<Texture>(40, 12, pixels.data()));
}

struct NineSlices : Drawn {
  NineSlice& slice = stage.root().add<NineSlice>(ruler(), Rect{10, 4, 20, 4});

  // Which column of the picture shows at each of these places.
  std::vector<int> columns(std::vector<int> places) {
    Screenshot shot = window.screenshot();
    // Red is (x + 1) * 5, so 50 gives column 9, and the black beyond the slice gives -1.
    for (int& place : places) place = static_cast<int>(shot.color(place, 1) >> 16) / 5 - 1;
    return places;
  }
};

TEST_F(NineSlices, theMiddleGrowsAndTheEdgesKeepTheirSize) {
  EXPECT_EQ(slice.width(), 40);
  slice.size(100, 30);
  EXPECT_EQ(slice.scaleX(), 1);
  EXPECT_EQ(columns({0, 9, 50, 90, 99, 100}), (std::vector{0, 9, 19, 30, 39, -1}));
  Screenshot shot = window.screenshot();
  auto row = [&](int y) { return static_cast<int>(shot.color(50, y) >> 8 & 255) / 20 - 1; };
  EXPECT_EQ(row(3), 3);
  EXPECT_EQ(row(26), 8);
  EXPECT_EQ(row(29), 11);

  slice.size(10, 12);
  EXPECT_EQ(columns({1, 8, 10}), (std::vector{2, 36, -1}));  // squeezed to half
}

TEST_F(NineSlices, aFillWithFixedEdgesGrowsFromNothing) {
  slice.fixEdges();
  // At 25 the middle is cut to columns 10 to 14, not squeezed; at 15 the right edge is squeezed
  // into the last 5 units; at 6 only part of the left edge shows.
  struct {
    float width;
    std::vector<int> places, shown;
  } cases[] = {{100, {0, 9, 90, 99, 100}, {0, 9, 30, 39, -1}},
               {25, {9, 10, 14, 15, 24, 25}, {9, 10, 14, 30, 39, -1}},
               {15, {9, 10, 14, 15}, {9, 30, 38, -1}},
               {6, {0, 5, 6}, {0, 5, -1}},
               {0, {0}, {-1}}};
  for (auto& each : cases) {
    slice.width(each.width);
    EXPECT_EQ(columns(each.places), each.shown) << each.width;
  }

  slice.fixEdges(20);
  slice.width(25);
  EXPECT_EQ(columns({9, 10, 14, 15}), (std::vector{9, 11, 27, 30}));  // the whole middle, squeezed
  slice.width(15);
  EXPECT_EQ(columns({9, 10, 15}), (std::vector{9, 30, -1}));
}

}  // namespace
