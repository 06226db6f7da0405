#pragma once

#include <string>
#include <vector>

#include "tools/paint/Ways.h"

// What stands in a landscape, floats on its water or hangs in its air.
struct Thing {
  std::string name;
  Spot spot;
  double size = 1;
  bool shines = false, floats = false;
  bool stays = false;  // somebody gave it its place by hand
};

// Lots are drawn for the places of things, and some fall badly. It moves those, and no farther than it must:
// they stand on dry land, float on water, burn on ships, and leave the road, and what was placed by hand, in
// sight.
class Footing {
 public:
  void flood(std::vector<Spot> stream, double breadth);
  void pave(std::vector<Spot> road);
  void settle(std::vector<Thing>& things);

 private:
  bool isWet(const Spot& spot, double shore) const;
  bool isDry(const Thing& thing) const;
  bool isAfloat(const Thing& thing) const;
  bool standsWell(const Thing& thing, const std::vector<Thing>& others) const;
  void stepAside(Thing& thing, const std::vector<Thing>& others) const;

  std::vector<Spot> stream, road;
  double breadth = 0;
  std::vector<Thing> pools;
};
