/*
 * Holds the player's escorts and the carts on the road, and sends his requests to the server. The
 * message handlers fill the model, and the views read it when its events arrive. The daily windows
 * in HOURS decide whether escorts run now, how they read as text and how many carts can still
 * leave. A cart's place in the row is settled when it is first put and then kept, so that later
 * updates don't make it jump.
 */
#include "game/escort/DeliveryModel.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "game/campaign/InstanceModel.h"
#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/escort/DeliveryChanceInfo.h"
#include "game/escort/DeliveryRankAwardInfo.h"
#include "game/formation/FormationModel.h"
#include "game/net/GameSocket.h"
#include "game/net/ServerClock.h"
#include "game/ui/Badges.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Escorts.h"

namespace {

constexpr struct {
  int from, until;
} HOURS[] = {{EventTime::FirstEscorts, EventTime::FirstEscortsEnd},
             {EventTime::SecondEscorts, EventTime::SecondEscortsEnd}};

}  // namespace

int64_t CurrentDeliveryVo::toRob() const {
  // With 1300 coins at a rate of 130, the cart by itself is worth 1000, and ROBBED_AT_ONCE percent
  // of that is the loot. The product is taken in 64 bits, and a rate of 0 gives no loot instead of
  // a division by zero.
  return hasOurRules() && rate > 0 ? int64_t{coin} * ROBBED_AT_ONCE / rate : 0;
}
bool CurrentDeliveryVo::isSpared() const { return hasOurRules() && robedcount >= MOST_ROBBERIES; }

DeliveryModel::DeliveryModel() {
  on<TimeUpdate>([this](auto&) {
    if (std::exchange(marked_, escortsNow()) != marked_) refreshBadge(DELIVERY);
  });
}

bool DeliveryModel::isDelivery() const {
  return std::ranges::any_of(HOURS, [now = serverTime()](const auto& hours) {
    // The end is exclusive: at the very moment of until, the window is closed.
    return eventTime(hours.from) <= now && now < eventTime(hours.until);
  });
}

std::string DeliveryModel::hours() {
  std::string hours;
  // A window whose start is 0 is left out, and the separator comes only between two windows.
  for (const auto& [from, until] : HOURS)
    if (eventTime(from)) hours += (hours.empty() ? "" : "、") + eventHour(from) + "至" + eventHour(until);
  return hours;
}

int DeliveryModel::cartsToCome() const {
  int carts = 0;
  // The next cart leaves when the present escort ends, or now if that is past. With 70 minutes
  // left in a window, carts can leave after 0, 30 and 60 minutes, which makes 3 if transcount
  // allows. next carries over into the second window, so a late arrival delays its first start.
  int64_t next = std::max(serverTime(), baseVo.transcd);
  for (const auto& [from, until] : HOURS)
    for (next = std::max(next, eventTime(from)); carts < baseVo.transcount && next < eventTime(until);
         next += CurrentDeliveryVo::DURATION)
      ++carts;
  return carts;
}

std::vector<DeliveryLogVo> DeliveryModel::getTimToMyList() const {
  std::vector<DeliveryLogVo> robberies;
  for (const auto& [id, log] : logs)
    if (log.type == DeliveryLogVo::WAS_ROBBED && log.result == 1) robberies.push_back(log);
  return robberies;
}

void DeliveryModel::putCart(CurrentDeliveryVo cart) {
  const CurrentDeliveryVo* known = onRoad.find(cart.userid);
  // The same owner may come with a new escort; only the same transid keeps its place. Both known
  // and getDeviation() must be used before put(), which replaces the old entry.
  const bool isSame = known && known->transid == cart.transid;
  cart.deviation = isSame ? known->deviation : getDeviation(cart);
  onRoad.put(cart.userid, std::move(cart));
}

// The pointers lead into onRoad, so use them before carts are put or removed.
std::vector<const CurrentDeliveryVo*> DeliveryModel::getTrackidCarList(int track) const {
  std::vector<const CurrentDeliveryVo*> carts;
  for (const auto& [owner, cart] : onRoad)
    if (cart.trackid == track) carts.push_back(&cart);
  return carts;
}

// Carts that start at the same moment stand one behind the other.
int DeliveryModel::getDeviation(const CurrentDeliveryVo& cart) const {
  constexpr int64_t CLOSE = 20;  // ms
  constexpr int MOST = 450;
  const auto ahead = getTrackidCarList(cart.trackid);
  if (ahead.empty()) return 0;
  const int64_t gap = Bounded(cart.createTime) - ahead.back()->createTime;
  if (gap <= -CLOSE || gap >= CLOSE) return 0;
  // The closer the start, the larger the distance: a gap of 5 ms behind a cart with deviation 150
  // gives 15 * 10 + 150 = 300. Another with no gap behind that one would get 500 and is held at
  // 450.
  return std::min(MOST, static_cast<int>(CLOSE - std::abs(gap)) * 10 + ahead.back()->deviation);
}

// The player's own state, his logs and his arrivals stay; only what belongs to the road view goes.
void DeliveryModel::clear() {
  onRoad.clear();
  rankList.clear();
  sendDelivery(EscortAction::Leave);
}

msg::TransFoodReqMsg deliveryRequest(int action, const std::vector<std::string>& params) {
  msg::TransFoodReqMsg request;
  request.set_msgtype(action);
  for (const std::string& param : params) request.add_params(param);
  return request;
}

void sendDelivery(int action, const std::vector<std::string>& params) {
  send(deliveryRequest(action, params));
}

void robDelivery(int64_t transid, int64_t owner) {
  // Assigns a fresh value, so nothing set for an earlier fight carries over.
  model<FormationModel>().fight = {.type = BattleType::Escort};
  sendBattle(BattleType::Escort, {static_cast<int>(transid)}, owner);
}

int priceOfTopCart() {
  const auto* top = table<DeliveryChanceInfo>().find(TOP_CART);
  return top ? top->yuanbao : 0;
}

std::vector<ItemShowVo> getRankAwardList(int rankid) {
  const auto* row = table<DeliveryRankAwardInfo>().find(rankid);
  return row ? getAwardList(row->awardid) : std::vector<ItemShowVo>{};
}
