#pragma once

#include "game/ui/View.h"

// The task that the tutorial offers, as a button on the lower bar: it leads to where the task is done, or to
// the reward that waits.
class TaskButton : public Node {
 public:
  explicit TaskButton(const View& bar);

 private:
  void offer();
  bool isInView() const;
  void point();

  const View& bar_;
  std::string hint_;  // still to be shown
};
