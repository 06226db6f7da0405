#include "game/net/Recharge.h"

#include <algorithm>
#include <vector>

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
    tell(orders_.back());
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
    for (Order& order : orders_) {
      const int seconds = ++order.seconds;
      if (seconds >= FIRST && seconds <= LAST && (seconds - FIRST) % EVERY == 0) tell(order);
    }
    std::erase_if(orders_, [](const Order& order) { return order.seconds > LAST + EVERY; });
  }

  // What went into a broken line begins anew, until there is one that carries it.
  void tell(const Order& order) {
    ask(*this, CreditOrder{order.token, order.orderId}, [this, orderId = order.orderId](Ending how) {
      const auto told = std::ranges::find(orders_, orderId, &Order::orderId);
      if (how == Ending::Lost && told != orders_.end()) told->seconds = 0;
    });
  }

  std::vector<Order> orders_;  // that are still to be credited
};

const Handles<msg::PayResMsg> credited{
    [](const msg::PayResMsg& message) { model<Recharge>().credited(message.orderid()); }};

}  // namespace

void confirmRecharge(const std::string& token, int64_t orderId) { model<Recharge>().confirm(token, orderId); }
