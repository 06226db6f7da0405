#include "game/net/Recharge.h"

#include <algorithm>
#include <vector>

#include "engine/scene/Stage.h"
#include "game/core/Countdowns.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"

namespace {

// However often it hears of an order, the server credits it once.
struct CreditOrder {
  static constexpr bool REPEATABLE = true;
  std::string token;
  int64_t orderId;
  auto message() const {
    msg::PayReqMsg payment;
    payment.set_token(token);
    payment.set_orderid(orderId);
    return payment;
  }
  bool isAnswer(const msg::PayResMsg& credited) const { return credited.orderid() == orderId; }
};

class Recharge : public Model {
 public:
  Recharge() {
    on<TimeUpdate>([this](const auto&) { tick(); });
  }

  void confirm(const std::string& token, int64_t orderId) {
    orders_.push_back({token, orderId});
    tell(orderId);
  }

  void credited(int64_t orderId) {
    std::erase_if(orders_, [orderId](const Order& order) { return order.orderId == orderId; });
  }

 private:
  static constexpr int FIRST = 7, EVERY = 6, LAST = 19;

  struct Order {
    std::string token;
    int64_t orderId;
    int seconds = 0;  // since it was first told
  };

  void tick() {
    constexpr auto A_MOMENT = 100ms;  // until the answer to the last time is no longer waited for
    for (Order& order : orders_) {
      const int seconds = ++order.seconds;
      if (seconds >= FIRST && seconds <= LAST && (seconds - FIRST) % EVERY == 0)
        stage().steadyClock().after(*this, A_MOMENT, [this, id = order.orderId] { tell(id); });
    }
    std::erase_if(orders_, [](const Order& order) { return order.seconds > LAST + EVERY; });
  }

  std::vector<Order>::iterator find(int64_t id) { return std::ranges::find(orders_, id, &Order::orderId); }

  // What went into a broken line begins anew, until there is one that carries it.
  void tell(int64_t id) {
    const auto order = find(id);
    if (order == orders_.end()) return;
    ask(*this, CreditOrder{order->token, id}, [this, id](Ending how) {
      const auto told = find(id);
      if (how == Ending::Lost && told != orders_.end()) told->seconds = 0;
    });
  }

  std::vector<Order> orders_;  // that are still to be credited
};

const Handles<msg::PayResMsg> credited{
    [](const msg::PayResMsg& message) { model<Recharge>().credited(message.orderid()); }};

}  // namespace

void confirmRecharge(const std::string& token, int64_t orderId) { model<Recharge>().confirm(token, orderId); }
