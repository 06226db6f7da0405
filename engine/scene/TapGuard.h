#pragma once

#include <limits>
#include <set>
#include <string>

#include "engine/scene/Node.h"

// Stands between the player's fingers and the stage. Whoever taps twice means both times what he saw at
// first, not what has come up in its place: a close button, or one that spends his gold.
class TapGuard {
 public:
  void touch(int finger, Phase phase, Point at);

 private:
  struct Sight {  // below a finger
    Ref<Node> node;
    std::string name;
    Rect place;
  };
  static Sight sightAt(Point at);
  bool isMeantForOther(Point at) const;

  Sight met_;  // by the latest tap
  Point at_;
  double ended_ = std::numeric_limits<double>::lowest();  // when; in milliseconds of the steady clock
  std::set<int> ignored_;                                 // fingers, until they are lifted
};
