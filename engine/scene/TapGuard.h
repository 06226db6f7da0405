#pragma once

#include <limits>
#include <optional>
#include <set>
#include <string>

#include "engine/scene/Node.h"

// Stands between the player's fingers and the stage. Whoever taps twice means both times what he saw at
// first, not what has come up in its place: a close button, or one that spends his gold. And no screen has to
// think of two fingers: one that comes while another rests is none.
class TapGuard {
 public:
  void touch(int finger, Phase phase, Point at);
  void letGo();  // whoever lifts his finger over another program is not heard
  void drawn();  // the player sees what has come up

 private:
  struct Sight {  // below a finger
    Ref<Node> node;
    std::string name;  // with those of all that it lies in
    Rect place;

    // What was only made anew is still the same to the player. A row that shows somebody else, and is called
    // after him, is not.
    bool isSameAs(const Sight& other) const;
  };
  static Sight sightAt(Point at);
  bool isRecent() const;
  bool isMeantForOther(Point at) const;

  Sight met_;  // by the latest tap
  Point at_;
  Sight seen_;  // there, when it was last drawn
  // In milliseconds of the steady clock.
  double ended_ = std::numeric_limits<double>::lowest();
  double seenSince_ = 0;
  std::optional<int> resting_;
  double heard_ = 0;       // of that one
  std::set<int> ignored_;  // fingers, until they are lifted
};
