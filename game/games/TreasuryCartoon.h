#pragma once

#include <array>

#include "engine/scene/Sequence.h"

// The road through the treasury and who drives on it, in units of the map.
struct TreasuryConfigScene {
  struct Leg {
    Point from, to;
  };
  static std::vector<Leg> getPathByTarLv(int level);  // the way to a house; the first one has none

  static constexpr std::array<Point, 10> arrowPositions = {{{927, 112},
                                                            {837, 216},
                                                            {728, 282},
                                                            {659, 90},
                                                            {528, 161},
                                                            {413, 263},
                                                            {268, 386},
                                                            {129, 299},
                                                            {90, 172},
                                                            {130, 16}}};
};

// 1 is up, and on clockwise to 8. The angle is that of atan2, on the screen's axes.
int getCartoonDirect(double angle);
std::string getCartoonResName(int direction);

// The cart that brings the player to the next house. It is only seen while it drives.
class TreasuryCartoon : public Node {
 public:
  TreasuryCartoon() { touchable(false); }

  static std::vector<std::string> clips();  // to be loaded before
  Sequence animatPath(int level);
};
