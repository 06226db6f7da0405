/*
 * Tells the game server of paid orders and repeats it while no credit comes. orders_ holds what is
 * being told now, the saved variable what has to outlast the game, by player. LetIn refills the
 * first from the second, tick() repeats, and a PayResMsg ends in answered(), which takes the
 * credited order out of both.
 */
#include "game/net/Recharge.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "game/core/Countdowns.h"
#include "game/core/Settings.h"
#include "game/net/Handles.h"
#include "game/net/Login.h"
#include "game/net/Questions.h"

namespace {

constexpr int64_t NONE = 0;  // the answer for an order where no gold is sold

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
  bool isAnswer(const msg::PayResMsg& credited) const {
    // NONE names no order, so it has to count as the answer to whichever was asked.
    return credited.orderid() == orderId || credited.orderid() == NONE;
  }
};

// What is paid for outlasts the login and the game: its player's next login tells of it again.
class Recharge : public Model {
 public:
  using Told = std::function<void(std::optional<int>)>;

  Recharge() {
    on<TimeUpdate>([this](const auto&) { tick(); });
    on<LetIn>([this](const LetIn& login) {
      player_ = ticket().loginName + " " + std::to_string(login.userId);
      // Replaces all that was waiting: an order from tryRecharge() ends here, its function
      // uncalled. The saved ones start at 0 seconds and first go out at the seventh tick.
      orders_.clear();
      Orders orders = kept();
      for (const auto& [id, token] : orders[player_]) orders_.push_back({token, id, {}});
    });
  }

  void keep(const std::string& token, int64_t orderId) const {
    Orders orders = kept();
    orders[player_][orderId] = token;
    saveVar(KEPT, orders);
  }

  void confirm(const std::string& token, int64_t orderId, Told told) {
    orders_.push_back({token, orderId, std::move(told)});
    // No function is passed, since the result arrives through the PayResMsg handler below.
    ask(*this, CreditOrder{token, orderId}, {});
  }

  // Orders from confirmRecharge() or from an earlier session carry no function and don't count.
  bool hasToTell() const {
    return std::ranges::any_of(orders_, [](const Order& order) { return bool(order.told); });
  }

  void answered(int64_t orderId, int gold) {
    Told told;
    for (Order& order : orders_)
      if (order.told && (orderId == NONE || order.orderId == orderId)) told = std::exchange(order.told, {});
    // Comes before the call, because the function may start another order and so change orders_.
    credited(orderId);
    if (told) told(orderId == NONE ? std::nullopt : std::optional(gold));
  }

 private:
  void credited(int64_t orderId) {
    std::erase_if(orders_, [orderId](const Order& order) { return order.orderId == orderId; });
    Orders orders = kept();
    // kept() returns a copy, so a removal lasts only once it is saved; without one nothing is
    // written.
    if (orders[player_].erase(orderId)) saveVar(KEPT, orders);
  }

  static constexpr int FIRST = 7, EVERY = 6, LAST = 19;
  static constexpr auto KEPT = "orders";

  struct Order {
    std::string token;
    int64_t orderId;
    Told told;
    int seconds = 0;  // since it was first told, or could be
  };

  using Orders = std::map<std::string, std::map<int64_t, std::string>>;  // the tokens of each player's
  static Orders kept() { return savedVar(KEPT, Orders()); }

  void tick() {
    for (Order& order : orders_) {
      const int seconds = ++order.seconds;
      // True at 7, 13 and 19: 13 - 7 = 6 and 19 - 7 = 12 are multiples of 6. At 20 the order
      // leaves orders_, but a saved one stays for the next login.
      if (seconds >= FIRST && seconds <= LAST && (seconds - FIRST) % EVERY == 0)
        send(CreditOrder{order.token, order.orderId}.message());
    }
    std::erase_if(orders_, [](const Order& order) { return order.seconds > LAST; });
  }

  std::string player_;
  std::vector<Order> orders_;  // that are still to be told
};

const Handles<msg::PayResMsg> credited{
    [](const msg::PayResMsg& message) { model<Recharge>().answered(message.orderid(), message.itemnum()); }};

}  // namespace

// Creating the model is the whole effect: its constructor starts listening for LetIn.
void rememberOrders() { model<Recharge>(); }

void confirmRecharge(const std::string& token, int64_t orderId) {
  // Saved before it is told, so the order survives if the game ends before the answer.
  model<Recharge>().keep(token, orderId);
  tryRecharge(token, orderId);
}

void tryRecharge(const std::string& token, int64_t orderId,
                 std::function<void(std::optional<int> gold)> told) {
  model<Recharge>().confirm(token, orderId, std::move(told));
}

bool isRecharging() { return model<Recharge>().hasToTell(); }
