#pragma once

#include <atomic>
#include <cstdint>

#include "engine/scene/Stage.h"

// The wall clock of both players and their server. It goes as fast as the steps of whoever's turn it is.
class SharedClock {
 public:
  explicit SharedClock(int64_t start);  // before the second program begins

  void goWith(Stage& stage);
  void stand(bool stands) { stands_ = stands; }  // so that nobody does anything unasked

 private:
  std::atomic<int64_t>& now_;
  int64_t passed_ = 0;  // on the stage
  bool stands_ = false;
};
