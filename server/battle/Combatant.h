#pragma once

#include <string_view>
#include <vector>

#include "proto/Battle.h"
#include "server/battle/Fight.h"

// A fighter as far as the fight has come.
class Combatant {
 public:
  Combatant(const Fighter& who, int side);

  const Fighter& who() const { return *who_; }
  int side() const { return side_; }
  int seat() const { return who_->seat; }
  int soldiers() const { return soldiers_; }
  int anger() const { return anger_; }
  bool stands() const { return soldiers_ > 0; }
  bool isWorn() const { return soldiers_ < 0.3 * who_->values.troops; }

  // They answer by how much it has really changed.
  int changeSoldiers(int change);
  int changeAnger(int change);

  // A state that takes the place of any other of its kind. It goes when its turns are over, which nobody is
  // told: whoever watches counts along.
  struct State {
    int buff = 0;  // Buff::…
    int value = 0, turns = 0;
    int kind = 0;
  };
  void take(const State& state);
  void lose(int buff) {
    std::erase_if(states_, [buff](const State& state) { return state.buff == buff; });
  }
  const State* find(int buff) const;  // null: he has none
  int valueOf(int buff) const;        // 0: he has none
  void countTurn();

  // What he is worth now, with his states.
  double attack() const { return scaled(who_->values.attack, Buff::AttackUp, Buff::AttackDown); }
  double defence() const { return scaled(who_->values.defence, Buff::DefenceUp, Buff::DefenceDown); }
  double magic() const { return scaled(who_->values.magic, Buff::MagicUp, Buff::MagicDown); }
  double hit() const { return shifted(who_->values.hit, Buff::HitUp, Buff::HitDown); }
  double dodge() const { return shifted(who_->values.dodge, Buff::DodgeUp, Buff::DodgeDown); }
  double crit() const { return shifted(who_->values.crit, Buff::CritUp, Buff::CritDown); }

  bool hasActed = false;  // in this round

 private:
  double shifted(double share, int up, int down) const {
    return share + (valueOf(up) - valueOf(down)) / 100.0;
  }
  double scaled(int amount, int up, int down) const { return amount * shifted(1, up, down); }

  const Fighter* who_;
  int side_, soldiers_, anger_;
  std::vector<State> states_;
};

// Whether a kind of troops has that specialty.
bool areSpecial(const CorpsInfo& troops, std::string_view in);

// Soldiers that a blow of full strength takes, before luck has its part. Magic stands against magic.
double harmOf(double attack, double defence);
double harmOf(const Combatant& actor, const Combatant& target, const SkillInfo& skill);
