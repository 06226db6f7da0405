/*
 * Lets the player dig for strengthening stones with a multiplier that rises as he finds the vein.
 * A dig either brings stones at once or ends in an offer, and while an offer is open no other dig
 * is accepted until choose settles it. Multiplier and offer are all that is kept between requests,
 * and tellQuarry sends both after each step.
 */
#include "game/economy/Quarry.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/item.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int MOST_MULTIPLIER = 32;
constexpr int STONES_OF_A_VEIN = 10;  // that are offered for its multiplier

bool payDig(Session& session, QuarryType shovel) {
  // Silver costs a hoe and gold is bought; a number from the client that is neither pays nothing
  // and is refused.
  if (shovel == QuarryType::Silver) return pay(session, {.hoe = 1});
  return shovel == QuarryType::Gold && buy(session, VipFunc::GoldHoe, vipOf(session.player).goldHoeBuyNum);
}

// A gold shovel always finds the vein again. When the vein is about to end, what it holds is all that the dig
// brings, so that the player gets what his choice promises.
const AnswersAsk dig(Ask::Dig, [](Session& session, const msg::IntReqMsg& ask) {
  Quarry& quarry = session.player.quarry;
  const auto shovel = static_cast<QuarryType>(numberOf(ask, 0));
  if (quarry.offer || !payDig(session, shovel)) return session.refuse();
  // Two to five stones, times the multiplier from before this dig: 8 to 20 at a multiplier of 4.
  const int stones = (2 + roll(4)) * quarry.multiplier;
  const bool found = shovel == QuarryType::Gold || chance(40);
  // At 32 a find no longer doubles and falls to the second branch, so there the vein can end under
  // a gold shovel too. At 1 it cannot end. Ending at 8 offers 80 stones.
  if (found && quarry.multiplier < MOST_MULTIPLIER)
    quarry.multiplier *= 2;
  else if (quarry.multiplier > 1 && chance(50))
    quarry.offer = quarry.multiplier * STONES_OF_A_VEIN;
  if (!quarry.offer) give(session, {.purse = {.strengthenStone = stones}});
  tellQuarry(session);
  countDailyAction(session, DailyAction::Dig);
  countGuideStep(session, GuidActionId::DigInQuarry);
});

const GuideStep digOnce{GuidActionId::DigInQuarry,
                        [](Player& player) { return !player.quarry.offer && canPay(player, {.hoe = 1}); }};

const AnswersAsk choose(Ask::ChooseAfterDig, [](Session& session, const msg::IntReqMsg& ask) {
  Quarry& quarry = session.player.quarry;
  const auto choice = static_cast<QuarryChoice>(numberOf(ask, 0));
  const bool isDugOut = choice == QuarryChoice::Stone;
  if (!quarry.offer || (!isDugOut && choice != QuarryChoice::Muti)) return session.refuse();
  // Taking the 80 stones sets the multiplier back to 1; the other choice brings STONES_WITH_VEIN
  // and keeps the 8.
  give(session, {.purse = {.strengthenStone = isDugOut ? quarry.offer : STONES_WITH_VEIN}});
  if (isDugOut) quarry.multiplier = 1;
  quarry.offer = 0;
  tellQuarry(session);
});

}  // namespace

void tellQuarry(Session& session) {
  const Quarry& quarry = session.player.quarry;
  msg::MiningResMsg dug;
  dug.set_stone(quarry.offer);
  dug.set_multi(quarry.multiplier);
  dug.set_isselect(quarry.offer > 0);
  session.send(dug);
}
