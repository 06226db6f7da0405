#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>
#include <stdexcept>

#include "tools/paint/Pack.h"

namespace {

constexpr int LARGEST = 4096;
constexpr int EDGE = 1;  // each frame's border is painted once more around it, so that no neighbour shines in

// In rows, the highest first: simple, and tight enough for frames that are much alike.
Arrangement inRows(const std::vector<Box>& sizes, const std::vector<std::size_t>& order, int width) {
  Arrangement result{0, 0, std::vector<Box>(sizes.size())};
  int x = 0, y = 0;
  for (std::size_t i : order) {
    const Box& size = sizes[i];
    if (x + size.width + 2 * EDGE > width) {
      x = 0;
      y = result.height;
    }
    result.places[i] = {x + EDGE, y + EDGE, size.width, size.height};
    x += size.width + 2 * EDGE;
    result.width = std::max(result.width, x);
    result.height = std::max(result.height, y + size.height + 2 * EDGE);
  }
  return result;
}

}  // namespace

// Of many widths the one that leaves least room unused: it is memory while the game runs.
Arrangement arrange(const std::vector<Box>& sizes) {
  double area = 0;
  int widest = 0;
  for (const Box& size : sizes) {
    area += double(size.width + 2 * EDGE) * (size.height + 2 * EDGE);
    widest = std::max(widest, size.width + 2 * EDGE);
  }
  std::vector<std::size_t> order(sizes.size());
  std::iota(order.begin(), order.end(), 0);
  std::ranges::stable_sort(order, std::greater(), [&](std::size_t i) { return sizes[i].height; });

  Arrangement best;
  double least = std::numeric_limits<double>::max();
  for (double stretch = 0.8; stretch < 1.6; stretch += 0.02) {
    Arrangement rows = inRows(sizes, order, std::max(widest, int(std::sqrt(area) * stretch)));
    const double used = double(rows.width) * rows.height;
    if (rows.width > LARGEST || rows.height > LARGEST || used >= least) continue;
    least = used;
    best = std::move(rows);
  }
  if (best.places.size() != sizes.size()) throw std::runtime_error("too much for one picture");
  return best;
}
