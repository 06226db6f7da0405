/*
 * Gives the places of a level's holes: the ones set by hand as long as they suffice, otherwise an
 * even grid of three rows for all of them. The result has exactly as many points as were asked
 * for, except that an unknown level gives none.
 */
#include "game/escort/GoldOrePosition.h"

#include <cmath>

const std::array<std::vector<Point>, 7> GoldOrePosition::POINT = {{
    {{330, 92}},
    {{172, 54},
     {320, 50},
     {470, 56},
     {624, 46},
     {30, 180},
     {186, 184},
     {344, 178},
     {500, 184},
     {142, 322},
     {284, 316},
     {426, 322},
     {569, 318}},
    {{165, 54},
     {327, 60},
     {504, 55},
     {647, 48},
     {39, 181},
     {205, 184},
     {377, 184},
     {550, 179},
     {142, 324},
     {285, 317},
     {428, 315},
     {571, 325}},
    {{172, 56},
     {341, 56},
     {490, 56},
     {647, 50},
     {13, 189},
     {195, 188},
     {398, 187},
     {563, 188},
     {142, 322},
     {285, 322},
     {428, 326},
     {571, 319}},
    {{169, 76},
     {329, 74},
     {485, 53},
     {644, 61},
     {11, 176},
     {186, 190},
     {358, 180},
     {530, 184},
     {144, 308},
     {286, 325},
     {428, 306},
     {569, 322}},
    {{189, 61}, {410, 66}, {630, 72}, {72, 184}, {314, 218}, {552, 205}, {113, 308}, {566, 334}},
    {{358, 115}, {148, 210}, {560, 177}, {487, 331}},
}};

std::vector<Point> GoldOrePosition::of(int level, size_t count) {
  // Level 0 or less wraps round to a huge number, so the one comparison below turns it away too.
  const auto place = static_cast<size_t>(level - 1);
  if (place >= POINT.size()) return {};
  std::vector<Point> holes = POINT[place];
  const bool haveOwnPlaces = count <= holes.size();
  holes.resize(count);
  if (haveOwnPlaces) return holes;
  constexpr size_t ROWS = 3;
  constexpr float LEFT = 10, TOP = 80, WIDTH = 660, PITCH = 120;
  // Rounded up: 14 holes make 5 in a row with a step of 132, and the hole with index 7 stands at
  // 274, 200. A count of 0 has returned before, so nothing is divided by 0.
  const size_t inRow = (count + ROWS - 1) / ROWS;
  const float step = std::floor(WIDTH / static_cast<float>(inRow));
  for (size_t i = 0; i < count; ++i)
    holes[i] = {LEFT + step * static_cast<float>(i % inRow), TOP + PITCH * static_cast<float>(i / inRow)};
  return holes;
}
