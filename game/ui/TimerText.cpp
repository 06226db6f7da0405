#include "game/ui/TimerText.h"

#include <cmath>

#include "engine/Events.h"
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

void TimerText::countDown(double seconds) { start(seconds, true); }
void TimerText::countUp(double seconds) { start(-seconds, false); }

void TimerText::start(double seconds, bool down) {
  moment_ = serverTime() + static_cast<int64_t>(seconds * 1000);
  down_ = down;
  running_ = true;
  label_.visible(true);
  refresh();
}

void TimerText::stop(bool hide) {
  running_ = false;
  if (hide) label_.visible(false);
}

double TimerText::seconds() const {
  double left = static_cast<double>(moment_ - serverTime()) / 1000;
  return down_ ? left : -left;
}

void TimerText::refresh() {
  if (down_ && seconds() <= 0) {
    stop();
    if (over_) over_();
    return;
  }
  const double whole = down_ ? std::ceil(seconds()) : seconds();  // it ends where the last second does
  label_.text(getTimeStrFromSecond(static_cast<int64_t>(whole), format_));
  if (shown_) shown_();
}
