/*
 * Runs the training that yields blue and purple souls. A training starts with a set of balls of
 * random size, which the player may pay to grow again and again, until he collects their sum or
 * pays gold to have them all count as full. The balls in player.souls are the only state: while
 * there are some, no new training starts, and collecting clears them. Buying batches and
 * exchanging blue for purple work without them.
 */
#include <algorithm>
#include <numeric>

#include "proto/Souls.h"
#include "proto/VipFunc.h"
#include "proto/hero.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int ALL_FULL = SoulRule::Balls * SoulRule::FullBall;

Purse soulsOf(int kind, int count) {
  return kind == SoulKind::Blue ? Purse{.blueSoul = count} : Purse{.purpleSoul = count};
}

bool mayTrain(const Player& player, int kind) {
  if (kind == SoulKind::Blue) return true;
  return kind == SoulKind::Purple && (player.level >= SoulRule::PurpleLevel || player.vipLevel > 0);
}

// The first trainings of a day are free.
bool payTraining(Session& session, int kind) {
  if (kind == SoulKind::Blue)
    return use(session, VipFunc::BlueSoulTraining, 1) || pay(session, {.coin = TrainingPrice::BlueSouls});
  return use(session, VipFunc::PurpleSoulTraining, vipOf(session.player).purpleSoul) ||
         pay(session, {.coin = TrainingPrice::PurpleSouls});
}

const Answers<msg::InitHeroSoulReqMsg> train{[](Session& session, const msg::InitHeroSoulReqMsg& wish) {
  Player& player = session.player;
  const int kind = wish.collecttype();
  const bool isUnderWay = !player.souls.balls.empty();
  // The order matters: payTraining takes a use or coins, so it may run only after the other tests
  // have passed.
  if (isUnderWay || !mayTrain(player, kind) || !payTraining(session, kind)) return session.refuse();
  player.souls = {.kind = kind};
  // Each ball starts with 2 to 8 souls.
  for (int i = 0; i < SoulRule::Balls; ++i) player.souls.balls.push_back(2 + roll(7));
  session.send(soulBalls(player.souls));
  countDailyAction(session, DailyAction::TrainSouls);
}};

// It may also burst, which hurts the more the larger it is: whoever goes on beyond half of a full one loses.
int grow(int count) {
  // A ball of 6 falls to between 1 and 6 when it bursts and otherwise becomes 7 to 9, as far as
  // FullBall allows.
  return chance(35) ? 1 + roll(count) : std::min<int>(count + 1 + roll(3), SoulRule::FullBall);
}

const Answers<msg::GrowHeroSoulReqMsg> continueTraining{[](Session& session, const msg::GrowHeroSoulReqMsg&) {
  SoulTraining& souls = session.player.souls;
  if (souls.balls.empty() || !pay(session, {.coin = TrainingPrice::SoulsAgain})) return session.refuse();
  msg::GrowHeroSoulResMsg grown;
  for (int& ball : souls.balls) {
    msg::HeroSoulCountResMsg& told = *grown.add_herosoul();
    told.set_soultype(souls.kind);
    told.set_growcount(1 + roll(2));
    // Each step starts from the size that the last one left, and the client gets all of them in
    // order; the ball keeps the final one.
    for (int i = 0; i < told.growcount(); ++i) told.add_soulcount(ball = grow(ball));
  }
  session.send(grown);
}};

void collect(Session& session, int count) {
  SoulTraining& souls = session.player.souls;
  give(session, {.purse = soulsOf(souls.kind, count)});
  // Emptying the balls ends the training and lets the next one start.
  souls.balls.clear();
}

void buyBatches(Session& session, int count) {
  // The bounds are checked before the price is multiplied out, so a count of zero or less cannot
  // turn the price into a gain.
  if (!mayTrain(session.player, SoulKind::Purple) || count < 1 || count > SoulRule::MostBatches)
    return session.refuse();
  const Purse price{.coin = count * TrainingPrice::PurpleSouls, .gold = count * TrainingPrice::AllSouls};
  if (!pay(session, price)) return session.refuse();
  give(session, {.purse = {.purpleSoul = count * ALL_FULL}});
}

const Answers<msg::ReceiveHeroSoulReqMsg> take{[](Session& session, const msg::ReceiveHeroSoulReqMsg& wish) {
  const std::vector<int>& balls = session.player.souls.balls;
  // Comes before the test for balls, since batches need no training under way.
  if (wish.msgtype() == SoulGain::BuyBatches) return buyBatches(session, wish.count());
  if (balls.empty()) return session.refuse();
  if (wish.msgtype() == SoulGain::Take)
    return collect(session, std::accumulate(balls.begin(), balls.end(), 0));
  // Any other type means filling up the balls, which takes a VIP level and gold.
  if (session.player.vipLevel < 1 || !pay(session, {.gold = TrainingPrice::AllSouls}))
    return session.refuse();
  collect(session, ALL_FULL);
}};

const Answers<msg::Blue2PurpleReqMsg> exchange{[](Session& session, const msg::Blue2PurpleReqMsg&) {
  // The souls are taken by giving a negative amount, so whether there are enough has to be tested
  // here.
  if (session.player.purse.blueSoul < SoulRule::BlueExchanged) return session.refuse();
  give(session, {.purse = {.blueSoul = -SoulRule::BlueExchanged, .purpleSoul = SoulRule::PurpleForThem}});
}};

}  // namespace

msg::InitHeroSoulResMsg soulBalls(const SoulTraining& souls) {
  msg::InitHeroSoulResMsg balls;
  for (const int count : souls.balls) {
    balls.add_herosoul()->set_soultype(souls.kind);
    balls.mutable_herosoul()->rbegin()->set_soulcount(count);
  }
  return balls;
}
