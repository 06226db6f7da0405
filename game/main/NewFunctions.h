#pragma once

#include <deque>

#include "game/main/MainButtons.h"

// Introduces the functions that open, one after the other: an icon stands in the middle of the screen until
// the player touches it, and flies to where its button will be. Whoever waits for its end hears of it in any
// case, even when the bar has to go.
class NewFunctions : public Node {
 public:
  struct Flight {
    const MainIconButtonInfo& button;
    std::function<Point()> makeRoom;  // when its turn has come: where it goes, on the stage
    std::function<void()> arrived;
    bool shrinks = false;  // into the button that keeps it
  };
  void introduce(Flight flight);

 private:
  void left() override;
  Sequence introduceAll();
  Sequence flyIn(Flight flight);

  std::deque<Flight> waiting_;  // the first one is on its way
  Ref<Node> introducing_, shown_;
};

bool isFunctionIntroduced();  // one of them is on its way now
