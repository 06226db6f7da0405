/*
 * Turns places written as text into smooth lines and these into SVG paths. spots() reads the
 * places, riverAlong() and roadThrough() string curves together with bend(), and pathAlong()
 * writes out the result.
 */
#include "tools/paint/Ways.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <sstream>
#include <stdexcept>

namespace {

Spot operator+(const Spot& a, const Spot& b) { return {a.x + b.x, a.y + b.y}; }
Spot operator-(const Spot& a, const Spot& b) { return {a.x - b.x, a.y - b.y}; }
Spot operator*(double times, const Spot& a) { return {times * a.x, times * a.y}; }

// Goes on to a spot, and bends towards two others on the way.
void bend(std::vector<Spot>& way, const Spot& first, const Spot& second, const Spot& to) {
  constexpr int STEPS = 24;
  // A copy, because push_back() may move the spots elsewhere. The way must already hold its start,
  // which is why the steps begin at 1; the last has u = 0 and lands exactly on the goal.
  const Spot from = way.back();
  for (int step = 1; step <= STEPS; ++step) {
    const double t = double(step) / STEPS, u = 1 - t;
    way.push_back(u * u * u * from + 3 * u * u * t * first + 3 * u * t * t * second + t * t * t * to);
  }
}

}  // namespace

double distance(const Spot& a, const Spot& b) { return std::hypot(a.x - b.x, a.y - b.y); }

// Blanks part the places, so none may stand inside one: "12, 40" throws at "12,".
std::vector<Spot> spots(const std::string& text) {
  std::vector<Spot> result;
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    Spot spot;
    if (std::sscanf(word.c_str(), "%lf,%lf", &spot.x, &spot.y) != 2)
      throw std::runtime_error("\"" + word + "\" is no place");
    result.push_back(spot);
  }
  return result;
}

// Curves run from the middle of one stretch to the middle of the next, drawn to the corner
// between. For 0,0 10,0 10,10 the bend ends at 10,5, and a straight line leads on to 10,10. The
// course needs at least one spot.
std::vector<Spot> riverAlong(const std::vector<Spot>& course) {
  std::vector<Spot> way{course.front()};
  for (std::size_t i = 1; i + 1 < course.size(); ++i) {
    const Spot from = way.back(), &corner = course[i], to = 0.5 * (corner + course[i + 1]);
    bend(way, from + 2. / 3 * (corner - from), to + 2. / 3 * (corner - to), to);
  }
  way.push_back(course.back());
  return way;
}

std::vector<Spot> roadThrough(const std::vector<Spot>& points) {
  std::vector<Spot> way{points.front()};
  for (std::size_t i = 1; i < points.size(); ++i) {
    const Spot &from = points[i - 1], &to = points[i];
    const Spot &before = points[i > 1 ? i - 2 : 0], &after = points[std::min(i + 1, points.size() - 1)];
    // The direction at a point follows the line between its two neighbours, and is the same for
    // the curve that arrives and the one that leaves, so the road has no kink there. At either end
    // the point stands in for the neighbour it lacks.
    bend(way, from + 1. / 6 * (to - before), to - 1. / 6 * (after - from), to);
  }
  return way;
}

// Two spots give "M0 0L10 5"; no spots give an empty text.
std::string pathAlong(const std::vector<Spot>& way) {
  std::ostringstream path;
  char letter = 'M';
  for (const Spot& spot : way) {
    path << letter << spot.x << ' ' << spot.y;
    letter = 'L';
  }
  return path.str();
}
