#include "server/battle/Fight.h"

#include <algorithm>
#include <array>
#include <random>

#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/battle/BufferInfo.h"
#include "game/battle/SkillScope.h"
#include "game/formation/FormationTarget.h"
#include "proto/Battle.h"
#include "proto/Frame.h"
#include "server/battle/Combatant.h"

namespace {

constexpr int LAST_ROUND = 20;
constexpr int LAST_WITH_BOSS = 5;     // then he goes on to the next, so that nobody beats him alone
constexpr int FRESH_ROUNDS = 5;       // after them every blow grows, so that healers come to an end
constexpr double FATIGUE = 0.25;      // with each further round
constexpr double LEAST_CHANCE = 0.3;  // to hit somebody
constexpr double BLOCKED = 0.5, CRITICAL = 1.5, QUICK = 0.5;  // of a blow's strength
constexpr double SPREAD = 0.05;
constexpr double MOST_HARM = 1e9;
constexpr double SPECIALIST = 1.25;     // troops that heal more, or bring states more often
constexpr double OWN_WOUNDS = 0.8;      // of his magic power, when a hero heals himself by a blow
constexpr double MOST_BY_CASTS = 0.25;  // of an army's soldiers, by all that an adviser does in a fight
constexpr size_t LONGEST_COURSE = LONGEST_FRAME - 1000;  // with room for the survivors

class NumberedDice {
 public:
  explicit NumberedDice(uint32_t number) : engine_(number) {}
  bool chance(double share) { return next() < share; }
  double spread() { return 1 - SPREAD + 2 * SPREAD * next(); }

 private:
  double next() { return static_cast<double>(engine_()) / 4294967296.0; }
  std::mt19937 engine_;
};

using Results = google::protobuf::RepeatedPtrField<msg::SkillResult>;

// All of them show after the blow.
msg::SkillResult& add(Results* results, const Combatant& whom) {
  constexpr int AFTER = 2;
  msg::SkillResult& result = *results->Add();
  result.set_pos(whom.seat());
  result.set_sd(whom.side());
  result.set_t(AFTER);
  return result;
}

// An adviser's states have a strength of their own.
Combatant::State stateBy(int buff, const ArmyAdviserSkillInfo* cast) {
  const BufferInfo& info = *table<BufferInfo>().find(buff);
  return {.buff = buff,
          .value = cast && cast->stateValue ? cast->stateValue : info.value,
          .turns = cast && cast->turns ? cast->turns : info.turns,
          .kind = info.buffType};
}

class Battlefield {
 public:
  Battlefield(int battleType, const Army& first, const Army& second, uint32_t number);
  Outcome decide();

 private:
  std::vector<Combatant>& side(int number) { return sides_[static_cast<size_t>(number) - 1]; }
  const Army& army(int number) const { return *armies_[static_cast<size_t>(number) - 1]; }
  bool stands(int number) { return std::ranges::any_of(side(number), &Combatant::stands); }
  bool goesOn() { return stands(1) && stands(2); }
  Combatant* nextOf(int number);  // null: they have all had their turn

  void playRound(int round);
  void cast(int round, int number);
  double shareOfCast(const ArmyAdviserSkillInfo& skill, int number, double magic);
  void act(int round, Combatant& actor);
  bool fallsByPoison(Combatant& actor, msg::BattleResult& action);
  Combatant& targetOf(Combatant& actor, const SkillInfo& skill);
  void strikeFirst(Combatant& quick, Combatant& actor, msg::BattleResult& action);

  void strike(Combatant& actor, Combatant& target, const SkillInfo& skill, msg::BattleResult& action);
  int land(Combatant& actor, Combatant& target, const SkillInfo& skill, msg::SkillResult& result,
           double part = 1);
  bool fallsAtOnce(const Combatant& actor, const Combatant& target, const SkillInfo& skill);
  void follow(Combatant& actor, Combatant& whom, const SkillInfo& skill, int blow, msg::AttackResult& hit);
  void heal(Combatant& whom, double soldiers, Results* results);
  void bring(Combatant& whom, int buff, int blow, Results* results,
             const ArmyAdviserSkillInfo* cast = nullptr);

  bool survives(const Combatant& whom) { return dice_.chance(whom.who().values.lastSoldier / 100.0); }
  int wear(Combatant& whom, int soldiers);
  void followFalls(const std::vector<Combatant*>& fallen, msg::AttackResult& hit);
  void sacrifice(const Combatant& fallen, Results* results);

  const int battleType_;
  const std::array<const Army*, 2> armies_;
  std::array<std::vector<Combatant>, 2> sides_;
  NumberedDice dice_;
  std::array<double, 2> leftForCasts_{};  // soldiers of each side, whom the other's adviser may still take
  double fatigue_ = 1;
  msg::OnceBattleRes course_;
};

// ---- The fight and its rounds

std::string adviserOf(const Army& army) {
  std::string text = std::to_string(army.adviserLevel);
  char before = '|';
  for (const int skill : army.adviserSkills) text += std::exchange(before, ',') + std::to_string(skill);
  return text;
}

void tell(const std::vector<Combatant>& side, google::protobuf::RepeatedPtrField<msg::Hero>* heroes) {
  for (const Combatant& each : side) {
    if (!each.stands()) continue;
    msg::Hero& hero = *heroes->Add();
    hero.set_id(each.who().id);
    hero.set_hp(each.soldiers());
    hero.set_mhp(each.who().values.troops);
    hero.set_pos(each.seat());
    hero.set_rg(each.anger());
  }
}

Battlefield::Battlefield(int battleType, const Army& first, const Army& second, uint32_t number)
    : battleType_(battleType), armies_{&first, &second}, dice_(number) {
  for (const int number : {1, 2}) {
    for (const Fighter& fighter : army(number).fighters) {
      side(number).emplace_back(fighter, number);
      leftForCasts_[static_cast<size_t>(number) - 1] += MOST_BY_CASTS * fighter.soldiers;
    }
    std::ranges::sort(side(number), {}, &Combatant::seat);
  }
  course_.set_bt(battleType);
  course_.set_mn(first.owner);
  course_.set_en(second.owner);
  course_.set_fv(std::to_string(initiativeOf(first)) + "," + std::to_string(initiativeOf(second)));
  course_.set_cl(adviserOf(first) + ":" + adviserOf(second));
  tell(side(1), course_.mutable_mh());
  tell(side(2), course_.mutable_eh());
}

Outcome Battlefield::decide() {
  const int last = battleType_ == BattleType::WorldBoss ? LAST_WITH_BOSS : LAST_ROUND;
  for (int round = 1; round <= last && goesOn(); ++round) {
    const auto before = sides_;
    const int actions = course_.bre_size(), casts = course_.com_size();
    playRound(round);
    if (course_.ByteSizeLong() <= LONGEST_COURSE) continue;
    sides_ = before;  // a draw after the last round that can be told
    course_.mutable_bre()->DeleteSubrange(actions, course_.bre_size() - actions);
    course_.mutable_com()->DeleteSubrange(casts, course_.com_size() - casts);
    break;
  }
  tell(side(1), course_.mutable_mhre());
  tell(side(2), course_.mutable_ehre());
  const int winner = goesOn() ? 0 : stands(1) ? 1 : 2;
  return {std::move(course_), winner};
}

// The sides take turns, each with its foremost hero who has not acted yet. When one has nobody left, the
// other goes on.
void Battlefield::playRound(int round) {
  fatigue_ = 1 + FATIGUE * std::max(0, round - FRESH_ROUNDS);
  const double own = initiativeOf(army(1)), other = initiativeOf(army(2));
  const int first = dice_.chance(own + other > 0 ? own / (own + other) : 0.5) ? 1 : 2;
  for (auto& side : sides_)
    for (Combatant& each : side) each.hasActed = false;
  for (const int number : {first, 3 - first})
    if (goesOn()) cast(round, number);
  for (int number = first; goesOn(); number = 3 - number) {
    Combatant* actor = nextOf(number);
    if (!actor) actor = nextOf(3 - number);
    if (!actor) return;
    act(round, *actor);
  }
}

Combatant* Battlefield::nextOf(int number) {
  const auto next = std::ranges::find_if(
      side(number), [](const Combatant& each) { return each.stands() && !each.hasActed; });
  return next == side(number).end() ? nullptr : &*next;
}

// The adviser has a skill for each of the first rounds, and works on whole sides.
void Battlefield::cast(int round, int number) {
  const std::vector<int>& skills = army(number).adviserSkills;
  if (!army(number).adviserLevel || round > static_cast<int>(skills.size())) return;
  const auto* skill = table<ArmyAdviserSkillInfo>().find(skills[static_cast<size_t>(round) - 1]);
  if (!skill) return;
  msg::Commander& cast = *course_.add_com();
  cast.set_rd(round);
  cast.set_sd(number);
  cast.set_did(0);
  cast.set_sid(skill->skillId);

  double magic = 0;
  for (const Combatant& each : side(number)) magic += each.magic() / static_cast<double>(side(number).size());
  const double share = skill->kind == SkillKind::Magic ? shareOfCast(*skill, number, magic) : 0;
  std::vector<const Combatant*> fallen;
  for (Combatant& whom : side(skill->effectObject == SkillSide::Own ? number : 3 - number)) {
    if (!whom.stands()) continue;
    int blow = 0;
    if (skill->kind == SkillKind::Heal)
      heal(whom, whom.who().values.troops * skill->power / 100.0, cast.mutable_sre());
    if (skill->kind == SkillKind::Magic) {
      const double harm = harmOf(magic, whom.magic()) * share * dice_.spread();
      blow = wear(whom, std::max(1, static_cast<int>(harm)));
      if (blow) add(cast.mutable_sre(), whom).set_hp(std::to_string(blow));
    }
    if (!whom.stands())
      fallen.push_back(&whom);
    else
      for (const int buff : skill->states) bring(whom, buff, blow, cast.mutable_sex(), skill);
  }
  for (const Combatant* whom : fallen) sacrifice(*whom, cast.mutable_sex());
}

// How much of a full blow a cast brings to each of the other side. What an adviser takes in a whole fight,
// the burning after it included, is limited, so that heroes decide it. The first cast may use it all up:
// nobody knows whether the fight lasts until the next.
double Battlefield::shareOfCast(const ArmyAdviserSkillInfo& skill, int number, double magic) {
  double burning = 0, harm = 0;
  if (std::ranges::count(skill.states, int{Buff::Poisoned})) {
    const Combatant::State fire = stateBy(Buff::Poisoned, &skill);
    burning = fire.value * fire.turns / 100.0;
  }
  const double share = skill.power / 100.0 * fatigue_;
  for (const Combatant& whom : side(3 - number))
    if (whom.stands()) harm += harmOf(magic, whom.magic()) * share * (1 + SPREAD) * (1 + burning);
  double& left = leftForCasts_[static_cast<size_t>(2 - number)];
  const double part = std::min(1.0, left / harm);
  left -= part * harm;
  return share * part;
}

// ---- A hero's turn

void Battlefield::act(int round, Combatant& actor) {
  msg::BattleResult& action = *course_.add_bre();
  action.set_rd(round);
  action.set_sd(actor.side());
  action.set_aid(actor.seat());
  actor.hasActed = true;
  if (course_.bre_size() > 1 && fallsByPoison(actor, action)) return;
  actor.countTurn();
  if (actor.find(Buff::Stunned)) return;

  const int price = actor.who().skill ? actor.who().skill->maxAngerValue : 0;
  const bool isPlain = !price || actor.anger() < price || actor.find(Buff::Sealed);
  const SkillInfo& skill = isPlain ? *actor.who().blow : *actor.who().skill;
  if (!isPlain) action.set_rg(actor.changeAnger(-price));
  Combatant& target = targetOf(actor, skill);
  if (target.side() != actor.side()) strikeFirst(target, actor, action);
  strike(actor, target, skill, action);
  if (!actor.stands()) return;
  if (isPlain)
    if (const int gain = actor.changeAnger(1 + actor.valueOf(Buff::Inspired))) action.set_rg(gain);
  if (skill.followUp && target.stands())
    strike(actor, target, *table<SkillInfo>().find(skill.followUp), action);
}

bool Battlefield::fallsByPoison(Combatant& actor, msg::BattleResult& action) {
  const Combatant::State* poison = actor.find(Buff::Poisoned);
  if (!poison || !poison->turns) return false;  // its last turn is over
  if (const int loss = wear(actor, poison->value)) action.set_poi(loss);
  if (actor.stands()) return false;
  msg::AttackResult legacy;  // he strikes nobody
  legacy.set_did(actor.seat());
  legacy.set_sid(actor.who().blow->skillId);
  sacrifice(actor, legacy.mutable_sex());
  if (legacy.sex_size()) *action.add_atk() = std::move(legacy);
  return true;
}

// Whoever helps his own side aims at nobody.
Combatant& Battlefield::targetOf(Combatant& actor, const SkillInfo& skill) {
  if (skill.effectObject == SkillSide::Own) return actor;
  LineUp others;
  for (const Combatant& each : side(3 - actor.side()))
    if (each.stands()) others.seats[static_cast<size_t>(each.seat())] = each.who().id;
  const int seat = getTarget(skill, actor.seat(), others);
  std::vector<Combatant>& field = side(3 - actor.side());
  const auto target = std::ranges::find(field, seat, &Combatant::seat);
  return target == field.end() ? *std::ranges::find_if(field, &Combatant::stands) : *target;
}

void Battlefield::strikeFirst(Combatant& quick, Combatant& actor, msg::BattleResult& action) {
  if (quick.find(Buff::Stunned) || !dice_.chance(quick.who().values.firstStrike)) return;
  msg::AttackResult& strike = *action.add_ste();
  strike.set_did(actor.seat());
  strike.set_sid(quick.who().blow->skillId);
  land(quick, actor, *quick.who().blow, add(strike.mutable_sre(), actor), QUICK);
  if (!actor.stands()) followFalls({&actor}, strike);
}

// ---- A blow

// Whoever has fallen before it could land is told to have tried.
void Battlefield::strike(Combatant& actor, Combatant& target, const SkillInfo& skill,
                         msg::BattleResult& action) {
  msg::AttackResult& hit = *action.add_atk();
  hit.set_did(target.seat());
  hit.set_sid(skill.skillId);
  if (!actor.stands()) return;
  std::vector<Combatant*> fallen;
  for (Combatant& whom : side(target.side())) {
    if (!whom.stands() || !covers(skill.effectScope, target.seat() + 1, whom.seat() + 1)) continue;
    if (skill.effectScope == SkillScope::AllOthers && &whom == &actor) continue;
    int blow = 0;
    if (skill.kind == SkillKind::Heal) {
      const double gift = areSpecial(*actor.who().troops, "heal") ? SPECIALIST : 1;
      heal(whom, actor.magic() * skill.power / 100.0 * gift, hit.mutable_sre());
    } else if (skill.kind != SkillKind::None) {
      blow = land(actor, whom, skill, add(hit.mutable_sre(), whom));
      if (!blow) continue;  // he has dodged
    }
    if (whom.stands())
      follow(actor, whom, skill, blow, hit);
    else
      fallen.push_back(&whom);
  }
  for (const int buff : skill.ownStates) bring(actor, buff, 0, hit.mutable_sex());
  if (skill.trait == SkillTrait::HealsActor) heal(actor, actor.magic() * OWN_WOUNDS, hit.mutable_sex());
  followFalls(fallen, hit);
  for (Combatant* whom : fallen)
    if (whom->stands()) whom->take(stateBy(Buff::Shield, nullptr));
}

// How many soldiers it has cost, below 0; 0 when he has dodged.
int Battlefield::land(Combatant& actor, Combatant& target, const SkillInfo& skill, msg::SkillResult& result,
                      double part) {
  if (!dice_.chance(std::max(LEAST_CHANCE, actor.hit() - target.dodge()))) {
    result.set_sts(HitStatus::Dodge);
    return 0;
  }
  double harm = harmOf(actor, target, skill) * army(actor.side()).vigour * part * fatigue_ * dice_.spread();
  if (fallsAtOnce(actor, target, skill)) {
    result.set_sts(HitStatus::InstantKill);
    harm = target.soldiers();
  } else if (dice_.chance(target.who().values.block)) {
    result.set_sts(HitStatus::Block);
    harm *= BLOCKED;
  } else if (dice_.chance(actor.crit() - target.who().values.noCrit)) {
    result.set_sts(HitStatus::Crit);
    harm *= CRITICAL;
  }
  const int blow = target.changeSoldiers(-static_cast<int>(std::clamp(harm, 1.0, MOST_HARM)));
  result.set_hp(std::to_string(blow));
  const int anger = skill.trait == SkillTrait::TakesAnger ? -1 : 1;
  if (const int change = target.stands() ? target.changeAnger(anger) : 0) result.set_rg(change);
  return blow;
}

bool Battlefield::fallsAtOnce(const Combatant& actor, const Combatant& target, const SkillInfo& skill) {
  if (!target.isWorn() || battleType_ == BattleType::WorldBoss) return false;
  const int bySkill = skill.trait == SkillTrait::Kills ? skill.chance : 0;
  return dice_.chance((bySkill + actor.who().values.killing) / 100.0);
}

// ---- What else it brings

// To whoever still stands.
void Battlefield::follow(Combatant& actor, Combatant& whom, const SkillInfo& skill, int blow,
                         msg::AttackResult& hit) {
  const double gift = areSpecial(*actor.who().troops, "state") ? SPECIALIST : 1;
  for (const int buff : skill.states)
    if (dice_.chance(skill.chance / 100.0 * gift)) bring(whom, buff, blow, hit.mutable_sex());
  if (skill.trait != SkillTrait::TakesAnger || !hit.sre().rbegin()->rg()) return;
  if (const int gain = actor.changeAnger(1)) add(hit.mutable_sex(), actor).set_rg(gain);
}

void Battlefield::heal(Combatant& whom, double soldiers, Results* results) {
  if (const int gain = whom.changeSoldiers(static_cast<int>(soldiers)))
    add(results, whom).set_hp(std::to_string(gain));
}

void Battlefield::bring(Combatant& whom, int buff, int blow, Results* results,
                        const ArmyAdviserSkillInfo* cast) {
  if (buff < 0 ? !whom.find(-buff) : buff == Buff::Stunned && whom.find(buff)) return;
  msg::SkillResult& result = add(results, whom);
  result.set_bid(buff);
  if (buff < 0) return whom.lose(-buff);
  Combatant::State state = stateBy(buff, cast);
  if (buff == Buff::Poisoned) state.value = std::max(1, -blow * state.value / 100);
  whom.take(state);
  result.set_rd(state.turns);
}

// ---- Falls

// What takes soldiers without a blow spares the last one of whoever survives it. Answers as changeSoldiers().
int Battlefield::wear(Combatant& whom, int soldiers) {
  const bool isDeadly = soldiers >= whom.soldiers();
  return whom.changeSoldiers(-(isDeadly && survives(whom) ? whom.soldiers() - 1 : soldiers));
}

// By a blow all fall at first. Whoever survives it rises with a last soldier, and a shield tells the replay
// so. It protects him, but for that of a strike before his own, where states don't change.
void Battlefield::followFalls(const std::vector<Combatant*>& fallen, msg::AttackResult& hit) {
  for (Combatant* whom : fallen) {
    if (!survives(*whom)) continue;
    msg::SkillResult& result = add(hit.mutable_spe(), *whom);
    result.set_hp(std::to_string(whom->changeSoldiers(1)));
    result.set_bid(Buff::Shield);
    result.set_rd(stateBy(Buff::Shield, nullptr).turns);
  }
  for (const Combatant* whom : fallen)
    if (!whom->stands()) sacrifice(*whom, hit.mutable_sex());
}

// Whoever has a gift for it helps the others by his fall.
void Battlefield::sacrifice(const Combatant& fallen, Results* results) {
  for (Combatant& each : side(fallen.side()))
    if (each.stands()) heal(each, each.who().values.troops * fallen.who().values.sacrifice / 100.0, results);
}

}  // namespace

Army leftOf(Army army, const google::protobuf::RepeatedPtrField<msg::Hero>& survivors) {
  std::erase_if(army.fighters, [&](Fighter& fighter) {
    const auto left = std::ranges::find(survivors, fighter.seat, &msg::Hero::pos);
    if (left != survivors.end()) fighter.soldiers = left->hp();
    return left == survivors.end();
  });
  return army;
}

int initiativeOf(const Army& army) {
  int sum = 0;
  for (const Fighter& fighter : army.fighters) sum += fighter.values.initiative;
  return sum;
}

Outcome fight(int battleType, const Army& first, const Army& second, uint32_t number) {
  return Battlefield(battleType, first, second, number).decide();
}
