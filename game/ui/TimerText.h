#pragma once

#include <functional>
#include <string>

#include "engine/controls/Label.h"

// Shows in a label how long something still takes, or has taken, second by second.
//   TimerText cooling{lb_time, [this] { refresh(); }};
//   cooling.countDownTo(arena.pauseUntil);
class TimerText : public Lease {
 public:
  explicit TimerText(Label& label, std::function<void()> over = {}, std::string format = "hh:mm:ss");

  // Moments are the server's: the device's clock can be set, and sleeps.
  void countDownTo(int64_t moment);
  void countUpFrom(int64_t moment);
  void stop(bool hide = true);  // or it keeps what it shows

 private:
  void start(int64_t moment, bool down);
  void refresh();

  Label& label_;
  std::function<void()> over_;
  std::string format_;
  int64_t moment_ = 0;
  bool running_ = false, down_ = true;
};
