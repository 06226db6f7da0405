#pragma once

#include "engine/scene/Sequence.h"
#include "game/battle/BattleVo.h"

// A blow, as it is to be seen.
struct Blow {
  BattleSeat who, target;
  int skillId = 0;            // 0: a strike before the other's blow, which has no effects
  int attackNumber = 1;       // of his blows of that kind in this action: some shout only with the first
  bool standsBeside = false;  // one has run up to the other
};

// The field on which a fight is replayed. It does one thing when it is told, and each is over when it has
// been seen. What a blow or a cast does is decided by whoever calls: `lands` is to be called at the moment
// when it strikes.
class BattleStage {
 public:
  virtual ~BattleStage() = default;

  virtual Sequence runUp(BattleSeat who, BattleSeat target) = 0;  // appears beside him
  virtual Sequence spring(BattleSeat who) = 0;                    // on his own seat, from wherever he stands
  virtual Sequence goHome(BattleSeat who) = 0;                    // after his last blow beside somebody
  virtual Sequence attack(Blow blow, std::function<void()> lands) = 0;

  static constexpr int POISON = -1;  // in place of a skill; 0 is anything else that is no hero's skill
  virtual Sequence suffer(BattleSeat who, int skillId) = 0;
  virtual Sequence fall(BattleSeat who, int skillId) = 0;

  virtual Sequence cast(CommanderVo cast, std::function<void()> lands) = 0;
};
