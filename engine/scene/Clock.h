#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/Listeners.h"
#include "engine/platform/Time.h"

// Sixty steps a second, whatever the screen does.
inline constexpr double STEP_MS = 1000.0 / 60;

// What moves and waits hangs on a clock. A clock can be stopped by itself: everything on it stands still.
class Clock : public Owner {
 public:
  Clock() = default;
  explicit Clock(Clock& within);  // goes only while that one goes

  void start() { running_ = true; }
  void stop() { running_ = false; }
  bool running() const { return running_; }
  double now() const { return now_; }  // milliseconds that it has gone

  void after(const Owner& owner, milliseconds delay, std::function<void()> done);
  void every(const Owner& owner, milliseconds interval, std::function<void()> tick);

  // Once a step: listeners first, then what animates itself.
  void onFrame(const Owner& owner, std::function<void()> frame);
  void animate(const Owner& owner, std::function<void()> frame);

  // One step. Timers, listeners and animations are served one after the other, those of inner clocks
  // included.
  void step();

 private:
  struct Timer {
    double due, interval;  // interval 0: once
    std::shared_ptr<Callback<>> callback;
  };
  void runTimers();
  void runFrames();
  void runAnimations();
  template <class Run>
  void runInner(Run run);

  bool running_ = true;
  double now_ = 0;
  std::vector<Timer> timers_;
  Listeners<> frames_, animations_;
  std::vector<Ref<Clock>> inner_;
};
