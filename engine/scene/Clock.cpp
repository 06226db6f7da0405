/*
 * Takes time forward in equal steps and calls whoever waits for it. A step has three rounds,
 * timers, frame listeners and animations, and each goes down through the running inner clocks
 * before the next begins. Waiting callbacks belong to an owner, and a timer whose callback has
 * ended is swept out after its round.
 */
#include "engine/scene/Clock.h"

#include <algorithm>

Clock::Clock(Clock& within) { within.inner_.emplace_back(*this); }

void Clock::after(const Owner& owner, milliseconds delay, std::function<void()> done) {
  timers_.push_back(
      {now_ + static_cast<double>(delay.count()), 0, std::make_shared<Callback<>>(owner, std::move(done))});
}

void Clock::every(const Owner& owner, milliseconds interval, std::function<void()> tick) {
  // At least 1, for an interval of 0 marks a timer that runs once.
  auto length = static_cast<double>(std::max<int64_t>(1, interval.count()));
  timers_.push_back({now_ + length, length, std::make_shared<Callback<>>(owner, std::move(tick))});
}

void Clock::onFrame(const Owner& owner, std::function<void()> frame) { frames_.add(owner, std::move(frame)); }

void Clock::animate(const Owner& owner, std::function<void()> frame) {
  animations_.add(owner, std::move(frame));
}

void Clock::step() {
  runTimers();
  runFrames();
  runAnimations();
}

template <class Run>
void Clock::runInner(Run run) {
  std::erase_if(inner_, [](const Ref<Clock>& clock) { return !clock; });
  // By index, as a callback may put another clock within this one and so move the list's memory.
  for (size_t i = 0; i < inner_.size(); ++i)
    if (Clock* clock = inner_[i].get(); clock && clock->running_) (clock->*run)();
}

void Clock::runTimers() {
  now_ += STEP_MS;
  // Three steps make 50 ms, but the sum may fall a hair short; without this a timer of 50 ms could
  // wait for a fourth.
  constexpr double ROUNDING = 1e-3;
  // Timers that are set meanwhile wait for the next step.
  for (size_t i = 0, count = timers_.size(); i < count; ++i) {
    // A short interval catches up within the step: one of 5 ms set at 0 runs at 5, 10 and 15 in
    // the first.
    while (timers_[i].due <= now_ + ROUNDING && !timers_[i].callback->ended()) {
      // Held here because the call may add timers, which can move the list, and because a single
      // timer's slot is emptied before it.
      auto callback = timers_[i].callback;
      if (timers_[i].interval == 0) {
        timers_[i].callback = std::make_shared<Callback<>>();
      } else {
        timers_[i].due += timers_[i].interval;
      }
      (*callback)();
    }
  }
  std::erase_if(timers_, [](const Timer& timer) { return timer.callback->ended(); });
  runInner(&Clock::runTimers);
}

void Clock::runFrames() {
  frames_.call();
  runInner(&Clock::runFrames);
}

void Clock::runAnimations() {
  animations_.call();
  runInner(&Clock::runAnimations);
}
