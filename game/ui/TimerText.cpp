/*
 * Writes the time until or since a moment into a label, at the start and at each TimeUpdate while
 * it runs. A countdown that reaches its moment stops, hides the label and calls back.
 */
#include "game/ui/TimerText.h"

#include "engine/Events.h"
#include "engine/platform/Time.h"
#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/ServerTime.h"

TimerText::TimerText(Label& label, std::function<void()> over, std::string format)
    : Lease(label), label_(label), over_(std::move(over)), format_(std::move(format)) {
  label_.visible(false);
  on<TimeUpdate>(*this, [this](auto&) {
    if (running_) refresh();
  });
}

void TimerText::countDownTo(int64_t moment) { start(moment, true); }
void TimerText::countUpFrom(int64_t moment) { start(moment, false); }

void TimerText::start(int64_t moment, bool down) {
  moment_ = upTo(MOST_TIME, moment);
  down_ = down;
  running_ = true;
  label_.visible(true);
  refresh();
}

void TimerText::stop(bool hide) {
  running_ = false;
  if (hide) label_.visible(false);
}

void TimerText::refresh() {
  const int64_t time = down_ ? moment_ - serverTime() : serverTime() - moment_;
  if (down_ && time <= 0) {
    stop();
    // Called after stop(), so that a countdown started in here keeps running.
    if (over_) over_();
    return;
  }
  // Counting down rounds up, counting up rounds down: 2.3 seconds left show as 3, 2.3 seconds gone
  // as 2.
  const int64_t begun = down_ ? SECOND - 1 : 0;  // it ends where the last second does
  label_.text(getTimeStrFromSecond((time + begun) / SECOND, format_));
}
