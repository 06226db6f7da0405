/*
 * Credits orders for gold and registers the activities that go with buying it. An order brings the
 * amount in settings.recharge plus the bonus of the highest tier reached; credit then raises the
 * bought totals and the VIP level and tells the client. With a setting of 0 or less no gold is
 * sold, and the activities wrapped in whereGoldIsSold get an empty span.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/player/VipInfo.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/HolidayRecharge.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/World.h"
#include "server/activity/ActivityRow.h"
#include "server/welfare/Gifts.h"

namespace {

// ---- What activities add

using When = std::function<Span(const Session&)>;

When whereGoldIsSold(When when) {
  return
      [when](const Session& session) { return session.world.settings.recharge > 0 ? when(session) : Span(); };
}

// Its gifts are those of GiftType::Vip.
const RunsActivity vipLevelGifts(
    {.id = Activity::VipLevelGifts, .name = "VIP礼包", .when = [](const Session& session) {
       // Whoever has a VIP level keeps the activity even where no gold is sold.
       const When always = hisDays(1);
       return session.player.vipLevel ? always(session) : whereGoldIsSold(always)(session);
     }});

const RunsActivity tiers({.id = Activity::RechargeTiers,
                          .name = "充值返利",
                          .when = whereGoldIsSold(hisDays(8, 14))});

// Of the highest tier that an order reaches.
int freeGoldFor(const Session& session, int gold) {
  if (!isOpen(session, Activity::RechargeTiers)) return 0;
  const std::vector<int> asked = activityValues("20131001payaward"),
                         given = activityCounts("20131001payaward");
  // Counts the thresholds that are not above the order, so asked must ascend. With thresholds 100
  // and 500, an order of 500 gives 2 and reads given[1]; one of 99 gives 0 and no bonus.
  const auto reached = std::ranges::upper_bound(asked, gold) - asked.begin();
  return reached ? given.at(static_cast<size_t>(reached) - 1) : 0;
}

std::vector<ActivityStep> returns(const Session& session) {
  const int bought = counted(session, Activity::HolidayRecharge);
  std::vector<ActivityStep> steps;
  for (int row = 0; const HolidayTier& tier : HOLIDAY_TIERS) {
    // The number starts at 1, while the claim that the client sends and the chain start at 0.
    steps.push_back({.number = row + 1,
                     .claim = {row},
                     .isReached = bought >= tier.bought,
                     .reward = {.purse = {.gold = tier.returned}},
                     .chain = row});
    ++row;
  }
  return steps;
}

const RunsActivity holiday(
    {.id = Activity::HolidayRecharge,
     .name = "累计充值",
     .when = whereGoldIsSold(inMonth(1, 7)),
     .steps = returns,
     .state = [](const Session& session, const std::vector<int>& taken) {
       enum { NotYet, Waits, Taken };
       std::vector<int> states;
       for (const ActivityStep& step : returns(session))
         states.push_back(std::ranges::count(taken, step.number) ? Taken : step.isReached ? Waits : NotYet);
       const nlohmann::json told{{"1", counted(session, Activity::HolidayRecharge)}, {"2", states}};
       return std::vector{told.dump()};
     }});

// ---- Orders

int vipLevelFor(int goldBought) {
  // Taking the maximum makes the order of the table's rows irrelevant; below the lowest amount the
  // level is 0.
  int level = 0;
  for (const VipInfo& vip : table<VipInfo>())
    if (goldBought >= vip.needPayAmount) level = std::max(level, vip.level);
  return level;
}

void credit(Session& session, int gold) {
  Player& player = session.player;
  const int onTop = freeGoldFor(session, gold);
  gain(player, {.purse = {.gold = gold + onTop}});
  // Only bought gold counts towards the tiers and totals, not the bonus on top.
  count(session, Activity::HolidayRecharge, gold);
  for (int* bought : {&player.goldBought, &player.today.goldBought})
    *bought = static_cast<int>(std::min<int64_t>(int64_t{*bought} + gold, INT32_MAX));
  const int vipBefore = player.vipLevel;
  // The maximum keeps a level that is higher than the bought gold would give.
  player.vipLevel = std::max(player.vipLevel, vipLevelFor(player.goldBought));

  msg::PropertiesResMsg news;
  news.set_type(AwardShowType::None);
  news.set_yuanbao(gold + onTop);
  news.set_payamount(player.goldBought);
  news.set_viplevel(player.vipLevel);
  session.send(news);
  tellRechargeDay(session);
  welcomeMember(session, vipBefore);
}

// Nobody pays here. A client that has not heard of its gold tells of the order again, also when nothing else
// is on its way: a refusal would be taken for the answer to another question.
const Answers<msg::PayReqMsg> order{[](Session& session, const msg::PayReqMsg& order) {
  const int gold = session.world.settings.recharge;
  msg::PayResMsg credited;
  credited.set_orderid(0);
  // Order id 0 answers that nothing was credited.
  if (gold <= 0) return session.send(credited);
  credited.set_itemnum(gold + freeGoldFor(session, gold));
  constexpr size_t REMEMBERED = 100;  // a client tells of one for half a minute
  std::vector<int64_t>& orders = session.player.orders;
  // An order already remembered is answered again without being credited again. The id is stored
  // before credit, and the oldest makes room once 100 are kept.
  if (!std::ranges::count(orders, order.orderid())) {
    if (orders.size() >= REMEMBERED) orders.erase(orders.begin());
    orders.push_back(order.orderid());
    credit(session, gold);
  }
  credited.set_orderid(order.orderid());
  session.send(credited);
}};

}  // namespace
