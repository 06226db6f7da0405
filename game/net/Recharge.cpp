#include "game/net/Recharge.h"

#include "game/core/Countdowns.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"

namespace {

class Recharge : public Model {
 public:
  Recharge() {
    on<TimeUpdate>([this](const auto&) { tick(); });
  }

  void confirm(const std::string& token, int64_t orderId) {
    payment_.set_token(token);
    payment_.set_orderid(orderId);
    seconds_ = 0;
  }

  void stop() { seconds_ = LAST; }

 private:
  static constexpr int FIRST = 7, EVERY = 6, LAST = 19;

  void tick() {
    if (seconds_ == LAST) return;
    ++seconds_;
    if (seconds_ >= FIRST && (seconds_ - FIRST) % EVERY == 0) send(payment_);
  }

  msg::PayReqMsg payment_;
  int seconds_ = LAST;
};

const Handles<msg::PayResMsg> credited{[](const msg::PayResMsg&) { model<Recharge>().stop(); }};

}  // namespace

void confirmRecharge(const std::string& token, int64_t orderId) { model<Recharge>().confirm(token, orderId); }
