/*
 * Lets a player dig for strengthening stones with a multiplier that grows while he finds the vein.
 * The quarry has two states: with no offer he may dig, and with an open offer he must first choose
 * between the stones and the multiplier. Both handlers report the new state through tellQuarry.
 */
#include "proto/Ask.h"
#include "proto/item.pb.h"
#include "server/Answers.h"
#include "server/DailyQuests.h"
#include "server/Dice.h"
#include "server/Guide.h"
#include "server/Rewards.h"
#include "server/Uses.h"

namespace {

enum { Silver = 1, Gold = 2 };                // parameter of Ask::Dig
enum { TakeStones = 1, KeepMultiplier = 2 };  // of Ask::ChooseAfterDig

constexpr int MOST_MULTIPLIER = 32;
constexpr int STONES_OF_A_VEIN = 10;  // that are offered for its multiplier

// A number that is neither shovel returns false before anything is paid.
bool payDig(Session& session, int shovel) {
  if (shovel == Silver) return pay(session, {.hoe = 1});
  return shovel == Gold && buy(session, VipFunc::GoldHoe, vipOf(session.player).goldHoeBuyNum);
}

void tellQuarry(Session& session) {
  const Quarry& quarry = session.player.quarry;
  msg::MiningResMsg dug;
  dug.set_stone(quarry.offer);
  dug.set_multi(quarry.multiplier);
  dug.set_isselect(quarry.offer > 0);
  session.send(dug);
}

// A gold shovel always finds the vein again.
const AnswersAsk dig(Ask::Dig, [](Session& session, const msg::IntReqMsg& ask) {
  Quarry& quarry = session.player.quarry;
  if (quarry.offer || !payDig(session, numberOf(ask, 0))) return session.refuse();
  // These stones count with the multiplier from before this dig, which may change it just below.
  give(session, {.purse = {.strengthenStone = (2 + roll(4)) * quarry.multiplier}});
  const bool found = numberOf(ask, 0) == Gold || chance(40);
  // The multiplier goes 1, 2, 4 and so on up to 32. There a find can't double it and falls through
  // to the second branch, so even a gold shovel may bring the offer of 32 * 10 = 320 stones. At 1
  // nothing is offered.
  if (found && quarry.multiplier < MOST_MULTIPLIER)
    quarry.multiplier *= 2;
  else if (quarry.multiplier > 1 && chance(50))
    quarry.offer = quarry.multiplier * STONES_OF_A_VEIN;
  tellQuarry(session);
  countDailyAction(session, DailyAction::Dig);
  countGuideStep(session, GuidActionId::DigInQuarry);
});

const GuideStep digOnce{GuidActionId::DigInQuarry,
                        [](Player& player) { return !player.quarry.offer && canPay(player, {.hoe = 1}); }};

const AnswersAsk choose(Ask::ChooseAfterDig, [](Session& session, const msg::IntReqMsg& ask) {
  Quarry& quarry = session.player.quarry;
  if (!quarry.offer) return session.refuse();
  // Any other answer than TakeStones closes the offer and leaves the multiplier as it is.
  if (numberOf(ask, 0) == TakeStones) {
    give(session, {.purse = {.strengthenStone = quarry.offer}});
    quarry.multiplier = 1;
  }
  quarry.offer = 0;
  tellQuarry(session);
});

}  // namespace
