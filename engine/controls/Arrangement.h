#pragma once

#include <functional>
#include <vector>

#include "engine/render/Geometry.h"

// Where the rows of a list lie. A new way to arrange them is one more function like those below.
struct Arranged {
  std::vector<Rect> rows;
  Size whole;  // with the padding
  Size page;   // where it has pages
};

struct Arrangement {
  bool sideways = false;  // it scrolls to the side instead of down
  // From the rows' sizes and the window that they are seen through; 0: the window takes what it gets.
  std::function<Arranged(const std::vector<Size>& rows, Size window)> arrange;
};

enum class Spot { Start, Middle, End, Stretched };

struct LineOptions {
  float gap = 0;
  Padding padding;
  Spot across = Spot::Start;  // where each row stands in the breadth of the line
  Spot along = Spot::Start;   // where the line stands in a window that is longer
};
Arrangement column(const LineOptions& options = {});  // one below the other
Arrangement strip(const LineOptions& options = {});   // side by side

enum class Pages { None, Sideways, Down };

// Equal tiles, as large as the largest row, from left to right and then down. Each row stands in the middle
// of its tile.
struct TileOptions {
  float gap = 0;
  Padding padding;
  Spot across = Spot::Start, down = Spot::Start;  // where the tiles stand in a larger window, or on each page
  Pages pages = Pages::None;
};
Arrangement tiles(const TileOptions& options = {});
