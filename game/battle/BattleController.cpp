/*
 * Plays a fight in the order of its actions: the casts of a new round, the actor's poison, then
 * his blows with what goes before and after them. Each step has the stage show something and
 * applies the results to the heroes, whose signals reach the bars and icons. Showings are nodes on
 * the field and are waited for with a limit, so one that never ends cannot stop the fight. Where
 * the actor stands is kept from blow to blow, and fight has to come first, as it sets the field
 * the others use.
 */
#include "game/battle/BattleController.h"

#include "engine/platform/Log.h"
#include "game/battle/SkillEffect.h"
#include "game/battle/SkillScope.h"
#include "game/hero/SkillInfo.h"
#include "proto/Battle.h"

namespace {

enum { RunsUp = 1, Springs = 3 };  // SkillInfo::isNotMove
constexpr size_t MOST_CASTS = 2;   // of a round

constexpr milliseconds FIRST_ENTRY = 1s, ENTRY = 300ms;
constexpr milliseconds BEFORE_POISON = 300ms, AFTER_RESULTS = 300ms, AFTER_STRIKE = 200ms, AFTER_CAST = 500ms;
constexpr milliseconds BEFORE_END = 1s;
constexpr milliseconds PATIENCE = 4s, LONG_PATIENCE = 10s;

// Whatever the hit does to them, they fall to nothing by it and rise with a last soldier after it.
std::vector<BattleSeat> sparedIn(const BattleAttackResultVo& hit) {
  std::vector<BattleSeat> spared;
  // A shielded hero with 100 soldiers who is hit for 150 goes to 0 without counting as dead; this
  // entry's "1" then leaves him with one soldier.
  for (const BattleSkillVo& result : hit.specialRes)
    if (result.hp == "1" && result.buffId == Buff::Shield) spared.push_back(result.at);
  return spared;
}

// How many of an action's blows, up to that one, are skills with effects of their own as it is, or plain
// ones.
int blowsAlike(const BattleVo& action, size_t number) {
  const auto isSpecial = [](const BattleAttackResultVo& blow) {
    const SkillInfo* skill = table<SkillInfo>().find(blow.skillId);
    return skill && getEffectInfo(*skill);
  };
  const auto first = action.attacks.begin(), last = first + static_cast<std::ptrdiff_t>(number);
  // The blow itself is the 1, and those before it are counted if they are of its kind. In skill,
  // plain, skill the numbers are 1, 1 and 2.
  return 1 + static_cast<int>(std::ranges::count(first, last, isSpecial(*last), isSpecial));
}

}  // namespace

Sequence BattleController::fight(Node& field) {
  field_ = &field;
  for (const BattleVo& action : fight_.actions) {
    const bool isFirst = &action == &fight_.actions.front();
    co_await playCasts(action.round);
    if (!isFirst && action.poison < 0) co_await playPoison(action);
    // Asked after the poison, which may just have killed him; his blows are then left out.
    if (heroes_.lives(action.actor)) co_await playAction(action, isFirst ? FIRST_ENTRY : ENTRY);
  }
  // Casts that belong after the last action have no action to bring them on. A fight without
  // actions still gets those of round 1.
  co_await playCasts(fight_.actions.empty() ? 1 : fight_.actions.back().round + 1);
  watch_.reset();
  co_await pause(clock_, BEFORE_END);
}

Sequence BattleController::playCasts(int round) {
  // Several actions share a round; the first of them plays its casts and the others find the
  // number unchanged.
  if (std::exchange(castRound_, round) == round) co_return;
  size_t played = 0;
  // played grows for casts of this round alone, so the first two are shown and further ones passed
  // over.
  for (const CommanderVo& cast : fight_.casts)
    if (cast.round == round && played++ < MOST_CASTS) co_await playCast(cast);
}

Sequence BattleController::playCast(const CommanderVo& cast) {
  watch();
  emit(CommanderTipChange{heroes_, cast.camp, cast.round});
  Lease moment(*field_);  // a signal that comes later strikes nobody
  const std::function<void()> lands = Callback<>(moment, [this, &cast, &moment] {
    // Ending the lease first makes lands work once. It is called again after the showing, for the
    // case that the stage gave no signal, and otherwise does nothing.
    moment.end();
    for (const auto& record : heroes_.changeHeroAttribute(cast.skillRes, BattleAttributeManager::ANY_TIME))
      if (record.change < 0) react({record}, record.at.otherCamp(), 0);
    heroes_.changeHeroBuff(cast.skillsEx, BattleAttributeManager::ANY_TIME);
  });
  co_await shown(stage_.cast(cast, lands), "the adviser's skill " + std::to_string(cast.skillId));
  lands();
  // The states of this list came with the hit; its soldiers and anger follow when the showing is
  // over.
  heroes_.changeHeroAttribute(cast.skillsEx, BattleAttributeManager::ANY_TIME);
  co_await pause(clock_, AFTER_CAST);
}

Sequence BattleController::playPoison(const BattleVo& action) {
  watch();
  co_await pause(clock_, BEFORE_POISON);
  if (heroes_.changeHp(action.actor, action.poison)) {
    // changeHp reports the last soldier gone but leaves him alive, so the fall is made here,
    // before it is shown.
    heroes_.fall(action.actor);
    co_await shown(stage_.fall(action.actor, BattleStage::POISON), "a fall by poison");
    for (const BattleAttackResultVo& hit : action.attacks)  // what his fall brings to the others
      co_await playResults(hit, hit.skillExtra, BattleSkillVo::After);
  } else {
    co_await shown(stage_.suffer(action.actor, BattleStage::POISON), "poison");
  }
}

Sequence BattleController::playAction(const BattleVo& action, milliseconds entry) {
  const bool acts = !action.attacks.empty();
  // He has blows to deal, so the stun is over, whatever turns it had left.
  if (acts && heroes_.has(action.actor, Buff::Stunned)) heroes_.removeBuffer(action.actor, Buff::Stunned);
  // His states count down even when he has no blows this turn.
  heroes_.setBufferTime(action.actor);
  if (!acts) co_return;

  standsBeside_.reset();
  co_await pause(clock_, entry);
  for (size_t number = 0; number < action.attacks.size() && heroes_.lives(action.actor); ++number)
    co_await playHit(action, number);
  // A fallen actor stays where he fell.
  if (standsBeside_ && heroes_.lives(action.actor))
    co_await shown(stage_.goHome(action.actor), "the way home");
}

Sequence BattleController::playHit(const BattleVo& action, size_t number) {
  const BattleAttackResultVo& hit = action.attacks[number];
  const BattleSeat actor = action.actor;
  const SkillInfo* skill = table<SkillInfo>().find(hit.skillId);
  const bool isForOwnSide = skill && skill->effectObject == SkillSide::Own;
  // A skill for his own side aims at a seat there, all others at the same number on the other
  // side.
  const BattleSeat target{isForOwnSide ? actor.camp : actor.otherCamp(), hit.recoveryPosition};

  watch();
  co_await playResults(hit, hit.specialRes, BattleSkillVo::Before);
  // Applied at once, without a pause or a movement, before he sets out.
  heroes_.changeHeroAttribute(hit.skillExtra, BattleSkillVo::Before, sparedIn(hit));
  co_await approach(actor, target, skill ? skill->isNotMove : 0, number > 0);
  co_await playResults(hit, hit.skillRes, BattleSkillVo::Before);
  if (number == 0) {
    // Anger that the action costs is paid before the first blow; anger that it brings comes after
    // it. Further blows of the action change none through this.
    if (action.rage < 0) heroes_.changeAnger(actor, action.rage);
    co_await playStrikes(action, {actor.otherCamp(), target.seat});
    // He was struck down before his own blow, which then never comes.
    if (!heroes_.lives(actor)) co_return;
  }
  co_await playBlow({actor, target, hit.skillId, blowsAlike(action, number), standsBeside_ == target}, hit);
  co_await playResults(hit, hit.skillExtra, BattleSkillVo::After);
  co_await playResults(hit, hit.specialRes, BattleSkillVo::After);
  if (number == 0 && action.rage > 0) heroes_.changeAnger(actor, action.rage);
}

// Beside whom he strikes, unless he stands there or strikes from afar. Whoever helps his own side stands on
// his seat.
Sequence BattleController::approach(BattleSeat actor, BattleSeat target, int move, bool isFurther) {
  const bool isAway = standsBeside_.has_value();
  // Helping his own side takes him home if he is away; against the other side, a skill that
  // springs does so even from his seat.
  if (target.camp == actor.camp ? isAway : move == Springs) {
    standsBeside_.reset();
    co_await shown(stage_.spring(actor), "a spring");
  } else if (target.camp != actor.camp && standsBeside_ != target &&
             (move == RunsUp || (isFurther && isAway))) {
    standsBeside_ = target;
    co_await shown(stage_.runUp(actor, target), "the way to " + target.key());
  }
}

// The other side is quicker: whoever stands there at whose seat the actor aims, be it on his own side.
Sequence BattleController::playStrikes(const BattleVo& action, BattleSeat striker) {
  for (const BattleAttackResultVo& strike : action.strikes) {
    // Each strike may be the last for him, and the rest are then dropped.
    if (!heroes_.lives(action.actor)) co_return;
    if (&strike == &action.strikes.front()) emit(HeroStatusWord{heroes_, striker, HitStatus::Strong});
    for (const auto* results : {&strike.specialRes, &strike.skillExtra, &strike.skillRes})
      heroes_.changeHeroAttribute(*results, BattleSkillVo::Before, sparedIn(strike));
    co_await playBlow({.who = striker, .target = action.actor, .standsBeside = standsBeside_.has_value()},
                      strike);
    // His hurt or fall is seen to its end before the next strike, which would cut it short.
    if (reaction_) co_await gone(*reaction_);
    for (const auto* results : {&strike.skillExtra, &strike.specialRes})
      heroes_.changeHeroAttribute(*results, BattleSkillVo::After, sparedIn(strike));
    co_await pause(clock_, AFTER_STRIKE);
  }
}

Sequence BattleController::playBlow(Blow blow, const BattleAttackResultVo& hit) {
  Lease moment(*field_);
  const std::function<void()> lands = Callback<>(moment, [this, blow, &hit, &moment] {
    // As with a cast, the first call counts, be it the stage's or the one after the showing.
    moment.end();
    react(heroes_.changeHeroAttribute(hit.skillRes, BattleSkillVo::After, sparedIn(hit)), blow.who.camp,
          blow.skillId);
  });
  co_await shown(stage_.attack(blow, lands), "the skill " + std::to_string(blow.skillId));
  lands();
}

Sequence BattleController::playResults(const BattleAttackResultVo& hit,
                                       const std::vector<BattleSkillVo>& results, int time) {
  // Without results for this time there is no pause either.
  if (std::ranges::count(results, time, &BattleSkillVo::time) == 0) co_return;
  for (const auto& record : heroes_.changeHeroAttribute(results, time, sparedIn(hit)))
    if (record.isDead) react({record}, record.at.otherCamp(), 0);
  if (time == BattleSkillVo::After) heroes_.changeHeroBuff(results, time);
  co_await pause(clock_, AFTER_RESULTS);
}

// Nothing that is shown may hold up the fight.
Sequence BattleController::shown(Sequence step, std::string what) {
  Node& showing = play(*field_, std::move(step));
  Lease patience(*field_);
  // The timer hangs on patience, which goes when this step ends, so it cannot reach a showing that
  // is already gone. Removing the showing ends the wait below.
  clock_.after(patience, PATIENCE, [&showing, what] {
    trace("the battle goes on without an end of " + what);
    showing.remove();
  });
  co_await gone(showing);
}

// Those on the actor's own side are helped, not struck.
void BattleController::react(const Struck& struck, int camp, int skillId) {
  for (const auto& [at, change, isDead] : struck) {
    // Falls and hurts run beside the fight and are not waited for here. Of several, reaction_
    // keeps the last.
    if (isDead) reaction_ = play(*field_, shown(stage_.fall(at, skillId), "a fall"));
    if (!isDead && at.camp != camp) reaction_ = play(*field_, shown(stage_.suffer(at, skillId), "a hurt"));
  }
}

void BattleController::watch() {
  // A new lease drops the former timer, so the ten seconds start again with each cast, poison and
  // blow. showButtonFun is called when none of them has begun for that long.
  watch_.emplace(*field_);
  clock_.after(*watch_, LONG_PATIENCE, showButtonFun);
}
