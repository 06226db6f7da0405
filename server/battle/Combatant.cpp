/*
 * Tracks the soldiers, anger and states of a fighter during a fight, and works out the harm of a
 * blow before luck. The fight asks harmOf() first and then applies the loss through
 * changeSoldiers(), which keeps it in range. A combatant only points to his Fighter, which must
 * outlive him.
 */
#include "server/battle/Combatant.h"

#include <algorithm>

namespace {

constexpr double GOOD_AGAINST = 1.25, PIERCED = 0.8;
constexpr double LEAST_COURAGE = 0.2;

// "antiride" is good against whoever rides.
bool isGoodAgainst(const CorpsInfo& troops, const CorpsInfo& others) {
  return std::ranges::any_of(troops.specialty, [&](const std::string& specialty) {
    return specialty.starts_with("anti") && std::ranges::count(others.type, specialty.substr(4)) > 0;
  });
}

double guardOf(const Combatant& target, bool magic) {
  // A value of 30 leaves 70% of the guard.
  const double broken = target.valueOf(magic ? Buff::MagicGuardBroken : Buff::GuardBroken);
  return (magic ? target.magic() : target.defence()) * (1 - broken / 100);
}

}  // namespace

Combatant::Combatant(const Fighter& who, int side)
    : who_(&who), side_(side), soldiers_(who.soldiers), anger_(std::min(who.anger, who.maxAnger)) {}

int Combatant::changeSoldiers(int change) {
  const int before = soldiers_;
  // Added in 64 bits, so a huge blow cannot overflow. With 100 soldiers left, a change of -250
  // answers -100.
  soldiers_ = static_cast<int>(std::clamp<int64_t>(int64_t{before} + change, 0, who_->values.troops));
  return soldiers_ - before;
}

int Combatant::changeAnger(int change) {
  const int before = std::exchange(anger_, std::clamp(anger_ + change, 0, who_->maxAnger));
  return anger_ - before;
}

void Combatant::take(const State& state) {
  // Kinds are compared, not buffs, so a different buff of the same kind is driven out too.
  std::erase_if(states_, [&](const State& former) { return former.kind == state.kind; });
  states_.push_back(state);
}

// The pointer holds only until states are next taken, lost or counted.
const Combatant::State* Combatant::find(int buff) const {
  const auto state = std::ranges::find(states_, buff, &State::buff);
  return state == states_.end() ? nullptr : &*state;
}

int Combatant::valueOf(int buff) const {
  const State* state = find(buff);
  return state ? state->value : 0;
}

void Combatant::countTurn() {
  for (State& state : states_) --state.turns;
  // A state at 0 still works. Since act() counts before it looks for a stun, one of 1 turn costs
  // exactly one turn.
  std::erase_if(states_, [](const State& state) { return state.turns < 0; });
}

bool areSpecial(const CorpsInfo& troops, std::string_view in) {
  return std::ranges::count(troops.specialty, in) > 0;
}

double harmOf(double attack, double defence) {
  // Equal values of 100 give 75, and no defence gives 150. The check also avoids dividing 0 by 0.
  return attack > 0 ? 1.5 * attack * attack / (attack + defence) : 0;
}

double harmOf(const Combatant& actor, const Combatant& target, const SkillInfo& skill) {
  const HeroValues &own = actor.who().values, &other = target.who().values;
  const CorpsInfo &troops = *actor.who().troops, &others = *target.who().troops;
  const bool magic = skill.kind == SkillKind::Magic;
  double harm = harmOf(magic ? actor.magic() : actor.attack(),
                       guardOf(target, magic) * (areSpecial(troops, "pierce") ? PIERCED : 1));
  harm *= skill.power / 100.0;
  // With 1100 tenacity against 100 heroic the factor would be 0, so the floor of 0.2 applies.
  harm *= std::max(LEAST_COURAGE, 1 + (own.heroic - other.tenacity) / 1000.0);
  harm *= (1 + own.moreHarm) * (1 - other.lessHarm);
  // Compares addresses: pass the table's own row, as a copy of the plain blow would count as a
  // skill.
  if (&skill != actor.who().blow) harm *= 1 + own.skillHarm;
  if (isGoodAgainst(troops, others)) harm *= GOOD_AGAINST;
  if (actor.isWorn()) harm *= 1 + own.lastStand / 100.0;
  if (target.isWorn()) harm *= 1 + own.finishing / 100.0;
  if (!target.hasActed) harm *= 1 - other.steadiness / 100.0;
  if (skill.trait != SkillTrait::PassesShields)
    harm *= 1 - target.valueOf(magic ? Buff::MagicShield : Buff::Shield) / 100.0;
  return harm;
}
