/*
 * Trades gold for coins, several shakes in one request, within the number that the player's vip
 * level allows; all checks come before the first change.
 */
#include "game/economy/MoneyTree.h"
#include "game/player/ConsumeInfo.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

const AnswersAsk shake(Ask::ExchangeMoneyTree, [](Session& session, const msg::IntReqMsg& ask) {
  int& uses = session.player.today.uses[VipFunc::MoneyTree];
  const int times = numberOf(ask, 0), left = vipOf(session.player).moneyTreeNum - uses;
  // With 10 allowed and 7 used, a request for 4 is refused whole and not cut down to 3.
  if (times < 1 || times > left) return session.refuse();
  // The price depends on the shakes already made, so it has to be worked out before uses is
  // raised.
  const auto gold = priceOf(tiersOf(VipFunc::MoneyTree), uses, times);
  if (!gold || session.player.purse.gold < *gold) return session.refuse();
  uses += times;
  tellUses(session);
  // In one message, which the panel takes for its answer.
  give(session, {.purse = {.coin = coinsOfTree(times, *gold, session.player.level), .gold = -*gold}});
  countDailyAction(session, DailyAction::ShakeMoneyTree);
});

}  // namespace
