#pragma once

#include <functional>
#include <string>

#include "engine/controls/Label.h"

// Shows in a label how long something still takes, or has taken, second by second.
//   TimerText cooling{lb_time, [this] { refresh(); }};
//   cooling.countDown(90);
class TimerText : public Lease {
 public:
  explicit TimerText(Label& label, std::function<void()> over = {}, std::string format = "hh:mm:ss");

  void countDown(double seconds);
  void countUp(double seconds);  // from so many that have passed
  void stop(bool hide = true);   // or it keeps what it shows

  void onSecond(std::function<void()> shown) { shown_ = std::move(shown); }
  double seconds() const;  // left, or passed

 private:
  void start(double seconds, bool down);
  void refresh();

  Label& label_;
  std::function<void()> over_, shown_;
  std::string format_;
  int64_t moment_ = 0;  // on the server's clock: the device's can be set, and sleeps
  bool running_ = false, down_ = true;
};
