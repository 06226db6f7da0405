/*
 * Makes a numbered pay order for the player and hands it to platformRun(). platformPay() drops a
 * tap that comes too soon after another or during a recharge. Where the platform has no shop,
 * tryRecharge() goes on with the same order number, and a small panel tells how it ended.
 */
#include "game/welfare/FillMoney.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/core/PlatformRun.h"
#include "game/core/Random.h"
#include "game/league/BundModel.h"
#include "game/net/Login.h"
#include "game/net/Recharge.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/SmallPanel.h"

namespace {

// Of two in the same millisecond only one would be credited.
int64_t nextOrder() {
  static int64_t last = 0;
  // Follows the clock but keeps rising: a second order at 5000 gets 5001, and a clock that is set
  // back repeats no number while the program runs.
  return last = std::max(last + 1, wallClock());
}

PayOrder orderNumbered(int64_t number) {
  constexpr int NONCES = 9001, FIRST_NONCE = 1000;
  const std::string userId = std::to_string(user().userId), serverId = std::to_string(user().serverId);
  const std::string& account = ticket().loginName;
  const BundModel& league = model<BundModel>();
  return {.name = user().name,
          .userId = userId,
          .serverId = serverId,
          .userBalance = std::to_string(user().goldCoin),
          .vip = std::to_string(user().vipLevel),
          .lv = std::to_string(user().level),
          .pf = ticket().accountPf,
          .partyName = league.isAddBund() ? league.bundInfo.name : "",
          .orderId = std::to_string(number) + "_" + userId + "_" + account + "_" + serverId + "_" +
                     std::to_string(FIRST_NONCE + randomBelow(NONCES)),
          .attach = account + "," + serverId,
          .platform = ticket().platform};
}

// Whoever taps twice pays once.
struct LatestOrder : Model {
  std::optional<double> time;  // by the steady clock
};
bool hasJustOrdered() {
  constexpr double TWICE = 1000;
  const double now = stage().steadyClock().now();
  // A dropped tap is remembered as well, so tapping every 800 ms stays blocked until there is a
  // pause of a full second.
  const std::optional<double> before = std::exchange(model<LatestOrder>().time, now);
  return before && now - *before < TWICE;
}

// Lets FILLMONEY be opened like any other module: the payment starts as the node is built, and the
// node then takes itself away.
struct Payment : Node {
  Payment() {
    platformPay();
    remove();
  }
};

const ModuleSpec fillMoney = module<Payment>(FILLMONEY, {.form = Form::Free});

}  // namespace

void platformPay() {
  if (hasJustOrdered() || isRecharging()) return;
  const int64_t number = nextOrder();
  const PayOrder order = orderNumbered(number);
  platformRun().platformPay(order);
  if (platformRun().hasShop()) return;
  tryRecharge(order.orderId, number, [](std::optional<int> gold) {
    openSmallPanel(gold ? lang("pay_credited", {{"gold", *gold}, {"vip", user().vipLevel}})
                        : lang("pay_noShop"));
  });
}

void duanxinchongzhi() { platformRun().duanxinChongzhi(orderNumbered(nextOrder())); }
