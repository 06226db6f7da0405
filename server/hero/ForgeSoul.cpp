/*
 * Turns experience into battle souls, as often a day as the player's VIP row allows, at a cost
 * that depends on the number of the coming exchange and on his level.
 */
#include "game/item/ForgeSoulCostInfo.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int FOR_GOLD = 0;
constexpr int SOULS = 100, SOULS_FOR_GOLD = 150;

// Gold is paid on top of the experience, and yields more.
const AnswersAsk forgeSoul(Ask::ForgeSoul, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const int most = vipOf(player).exp2soul, used = player.today.uses[VipFunc::ForgeSoul];
  const int exp = forgeSoulCost(used + 1, player.level);
  const bool isForGold = numberOf(ask, 0) == FOR_GOLD;
  // Buying stands last in the condition, so that gold is touched only once the limit and the
  // experience have been found sufficient.
  if (used >= most || player.exp < exp || (isForGold && !buy(session, VipFunc::ForgeSoulForGold, most)))
    return session.refuse();
  use(session, VipFunc::ForgeSoul, most);
  give(session, {.purse = {.battleSoul = isForGold ? SOULS_FOR_GOLD : SOULS}, .exp = -exp});
  countDailyAction(session, DailyAction::ForgeSoul);
});

}  // namespace
