#pragma once

#include "game/ui/View.h"

// The task that the tutorial offers, as a button of the main screen: it leads to where the task is done, or
// to the reward that waits. It hides while something else points there or gains rise, and its arrow while an
// enemy speaks or an announcement scrolls below.
class TaskButton : public Node {
 public:
  static constexpr Size ROOM{180, 36};
  explicit TaskButton(const View& bar);

 private:
  void goOn();
  void offer();
  void makeWay();
  void pointAtIt();

  const View& bar_;
  Node* button_ = nullptr;
  int task_ = 0;  // 0 none that is still to be done
};
