/*
 * Turns the sizes of rows and of a window into one rectangle per row, in the same order, and the
 * size of the whole. A column and a strip share one computation: beside() swaps the axes of what
 * goes in, lets below() stack the rows and swaps the result back. Tiles go through gridFor(),
 * which settles the tile size, columns and lines, before tiled() places each row by its index. No
 * state is kept between calls, and each Arrangement holds its own copy of the options.
 */
#include "engine/controls/Arrangement.h"

namespace {

// Start and Stretched both give 0. A negative rest is passed on: a row of 120 centred in a breadth
// of 100 starts at -10 and hangs over on both sides.
float shift(Spot spot, float free) {
  if (spot == Spot::Middle) return free / 2;
  return spot == Spot::End ? free : 0;
}

Arranged below(const std::vector<Size>& rows, Size window, const LineOptions& how) {
  const Padding& padding = how.padding;
  float y = padding.top, widest = 0;
  Arranged arranged;
  arranged.rows.reserve(rows.size());
  for (Size row : rows) {
    arranged.rows.push_back({0, y, row.width, row.height});
    y += row.height + how.gap;
    widest = std::max(widest, row.width);
  }
  // The loop adds a gap after the last row too. Heights of 20 and 30 with a gap of 5 reach 60, and
  // 55 is right. Without rows there is no gap to take back.
  if (!rows.empty()) y -= how.gap;
  arranged.whole = {padding.left + widest + padding.right, y + padding.bottom};

  // A window without a width leaves the widest row as the breadth.
  float breadth = (window.width > 0 ? window.width : arranged.whole.width) - padding.left - padding.right;
  // Never negative, so a column longer than its window still begins at the top padding.
  float down = shift(how.along, std::max(0.f, window.height - arranged.whole.height));
  for (Rect& row : arranged.rows) {
    if (how.across == Spot::Stretched) row.width = breadth;
    row.x = padding.left + shift(how.across, breadth - row.width);
    row.y += down;
  }
  return arranged;
}

// A strip is a column that lies on its side.
Size turned(Size size) { return {size.height, size.width}; }
Rect turned(const Rect& rect) { return {rect.y, rect.x, rect.height, rect.width}; }
// Turning twice gives back the original, so beside() can use the same functions on the way in and
// out.
Padding turned(const Padding& padding) { return {padding.top, padding.left, padding.bottom, padding.right}; }

Arranged beside(std::vector<Size> rows, Size window, LineOptions how) {
  for (Size& row : rows) row = turned(row);
  how.padding = turned(how.padding);
  Arranged arranged = below(rows, turned(window), how);
  for (Rect& row : arranged.rows) row = turned(row);
  arranged.whole = turned(arranged.whole);
  return arranged;
}

int fitting(float room, float tile, float gap) {
  // The last tile needs no gap, so the room is counted one gap larger: 100 with tiles of 30 and
  // gaps of 5 gives 105 / 35 = 3. The inner maximum keeps empty tiles from dividing by zero; the
  // outer one promises at least one tile, as gridFor() and tiled() divide by the result.
  return std::max(1, static_cast<int>((room + gap) / std::max(1.f, tile + gap)));
}

struct Grid {
  Size tile;
  int columns, lines;  // of one page
  Size block, page;    // the tiles of one page with the padding, and the room they stand in
};

Grid gridFor(const std::vector<Size>& rows, Size window, const TileOptions& how) {
  Grid grid{};
  Size& tile = grid.tile;
  // Width and height are collected separately, so they may come from different rows.
  for (Size row : rows) tile = {std::max(tile.width, row.width), std::max(tile.height, row.height)};
  float sides = how.padding.left + how.padding.right, ends = how.padding.top + how.padding.bottom;

  int count = std::max(1, static_cast<int>(rows.size()));
  grid.columns = window.width > 0 ? fitting(window.width - sides, tile.width, how.gap) : count;
  if (window.width > 0 && count == 1) grid.columns = 1;  // so that it stands in the middle by itself
  // Rounded up: 7 rows in 3 columns take 3 lines. With pages, the window's height decides instead.
  grid.lines = (count + grid.columns - 1) / grid.columns;
  if (how.pages != Pages::None)
    grid.lines = window.height > 0 ? fitting(window.height - ends, tile.height, how.gap) : 1;

  grid.block = {sides + static_cast<float>(grid.columns) * (tile.width + how.gap) - how.gap,
                ends + static_cast<float>(grid.lines) * (tile.height + how.gap) - how.gap};
  grid.page = {window.width > 0 ? window.width : grid.block.width,
               window.height > 0 ? window.height : grid.block.height};
  return grid;
}

Arranged tiled(const std::vector<Size>& rows, Size window, const TileOptions& how) {
  auto [tile, columns, lines, block, page] = gridFor(rows, window, how);
  Point first{how.padding.left + shift(how.across, std::max(0.f, page.width - block.width)),
              how.padding.top + shift(how.down, std::max(0.f, page.height - block.height))};
  // The step from one page to the next. Without pages it is 0 on both axes, and the lines hold all
  // rows anyway.
  Size turn{how.pages == Pages::Sideways ? page.width : 0, how.pages == Pages::Down ? page.height : 0};

  Arranged arranged;
  arranged.rows.reserve(rows.size());
  int index = 0, perPage = columns * lines;
  for (Size row : rows) {
    auto pagesBefore = static_cast<float>(index / perPage);
    auto column = static_cast<float>(index % perPage % columns);
    auto line = static_cast<float>(index % perPage / columns);
    float x = first.x + column * (tile.width + how.gap) + pagesBefore * turn.width;
    float y = first.y + line * (tile.height + how.gap) + pagesBefore * turn.height;
    arranged.rows.push_back(
        {x + (tile.width - row.width) / 2, y + (tile.height - row.height) / 2, row.width, row.height});
    ++index;
  }
  if (how.pages == Pages::None) {
    arranged.whole = block;
    return arranged;
  }
  // Without rows index is 0, and with one tile a page the plain -1 / 1 would count a page less
  // than the first.
  auto lastPage = static_cast<float>(std::max(0, index - 1) / perPage);
  arranged.page = page;
  arranged.whole = {page.width + lastPage * turn.width, page.height + lastPage * turn.height};
  return arranged;
}

}  // namespace

Arrangement column(const LineOptions& options) {
  return {false, [=](auto& rows, Size window) { return below(rows, window, options); }};
}

Arrangement strip(const LineOptions& options) {
  return {true, [=](auto& rows, Size window) { return beside(rows, window, options); }};
}

Arrangement tiles(const TileOptions& options) {
  return {options.pages == Pages::Sideways,
          [=](auto& rows, Size window) { return tiled(rows, window, options); }};
}
