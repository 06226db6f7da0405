/*
 * Exchanges gold for coins a requested number of times, within what the player's VIP level still
 * leaves him, and counts it as a daily action.
 */
#include "game/player/ConsumeInfo.h"
#include "proto/Ask.h"
#include "server/Answers.h"
#include "server/DailyQuests.h"
#include "server/Rewards.h"
#include "server/Uses.h"
#include "server/Welcome.h"

namespace {

// What the panel promises: later exchanges cost more, and give a little more.
int coinsFor(int times, int gold, int level) {
  // Five gold for each exchange makes the second term zero. One exchange for 10 gold at level 10
  // gives 11000 + 12500 * 1 * 0.05 = 11625.
  return static_cast<int>(times * (8500 + 250 * level) + (10000 + 250 * level) * (gold / 5.0 - times) * 0.05);
}

const AnswersAsk shake(Ask::ExchangeMoneyTree, [](Session& session, const msg::IntReqMsg& ask) {
  int& uses = session.player.uses[VipFunc::MoneyTree];
  const int times = numberOf(ask, 0), left = vipOf(session.player).moneyTreeNum - uses;
  if (times < 1 || times > left) return session.refuse();
  const auto gold = priceOf(tiersOf(VipFunc::MoneyTree), uses, times);
  // Payment is the last check, so a refusal before it costs nothing, and uses rises only once the
  // gold is gone.
  if (!gold || !pay(session, {.gold = *gold})) return session.refuse();
  uses += times;
  tellUses(session);
  give(session, {.purse = {.coin = coinsFor(times, *gold, session.player.level)}});
  countDailyAction(session, DailyAction::ShakeMoneyTree);
});

}  // namespace
