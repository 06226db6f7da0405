#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

#include "tools/paint/Pack.h"

namespace {

constexpr int LARGEST = 4096;
constexpr int EDGE = 1;  // each frame's border is painted once more around it, so that no neighbour shines in

int widthFor(const std::vector<Box>& sizes) {
  double area = 0;
  int widest = 0;
  for (const Box& size : sizes) {
    area += double(size.width + 2 * EDGE) * (size.height + 2 * EDGE);
    widest = std::max(widest, size.width + 2 * EDGE);
  }
  return std::clamp(int(std::sqrt(area) * 1.05), widest, std::max(widest, LARGEST));
}

}  // namespace

// In rows, the highest first: simple, and tight enough for frames that are much alike.
Arrangement arrange(const std::vector<Box>& sizes) {
  Arrangement result{widthFor(sizes), 0, std::vector<Box>(sizes.size())};
  std::vector<std::size_t> order(sizes.size());
  std::iota(order.begin(), order.end(), 0);
  std::ranges::stable_sort(order, std::greater(), [&](std::size_t i) { return sizes[i].height; });

  int x = 0, y = 0;
  for (std::size_t i : order) {
    const Box& size = sizes[i];
    if (x + size.width + 2 * EDGE > result.width) {
      x = 0;
      y = result.height;
    }
    result.places[i] = {x + EDGE, y + EDGE, size.width, size.height};
    x += size.width + 2 * EDGE;
    result.height = std::max(result.height, y + size.height + 2 * EDGE);
  }
  if (result.width > LARGEST || result.height > LARGEST) throw std::runtime_error("too much for one picture");
  return result;
}
