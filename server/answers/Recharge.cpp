/*
 * Credits a fixed amount of gold, set in the world's settings, for each new order of a client, and
 * raises the VIP level to match all gold bought so far. Order ids are remembered in the player, so
 * an order that is told again is confirmed but not credited twice.
 */
#include <algorithm>

#include "game/player/VipInfo.h"
#include "proto/Awards.h"
#include "server/Answers.h"
#include "server/Gifts.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

// The highest level wins whatever the order of the table, and 0 comes back when no threshold is
// reached.
int vipLevelFor(int goldBought) {
  int level = 0;
  for (const VipInfo& vip : table<VipInfo>())
    if (goldBought >= vip.needPayAmount) level = std::max(level, vip.level);
  return level;
}

void credit(Session& session, int gold) {
  Player& player = session.player;
  gain(player, {.purse = {.gold = gold}});
  // The sum is made in 64 bits and capped, since an overflow of int would be undefined.
  for (int* bought : {&player.goldBought, &player.today.goldBought})
    *bought = static_cast<int>(std::min<int64_t>(int64_t{*bought} + gold, INT32_MAX));
  const int vipBefore = player.vipLevel;
  // A level above what the purchases earn is kept. The old one is saved first because
  // welcomeMember needs it.
  player.vipLevel = std::max(player.vipLevel, vipLevelFor(player.goldBought));

  msg::PropertiesResMsg news;
  news.set_type(AwardShowType::None);
  news.set_yuanbao(gold);
  news.set_payamount(player.goldBought);
  news.set_viplevel(player.vipLevel);
  session.send(news);
  tellRechargeDay(session);
  welcomeMember(session, vipBefore);
}

// Nobody pays here. A client that has not heard of its gold tells of the order again.
const Answers<msg::PayReqMsg> order{[](Session& session, const msg::PayReqMsg& order) {
  const int gold = session.world.settings.recharge;
  if (gold <= 0) return session.refuse();
  constexpr size_t REMEMBERED = 100;  // a client tells of one for half a minute
  std::vector<int64_t>& orders = session.player.orders;
  if (!std::ranges::count(orders, order.orderid())) {
    // The oldest order is forgotten first, as new ones go to the end.
    if (orders.size() >= REMEMBERED) orders.erase(orders.begin());
    orders.push_back(order.orderid());
    credit(session, gold);
  }
  msg::PayResMsg credited;
  credited.set_orderid(order.orderid());
  session.send(credited);
}};

}  // namespace
