#pragma once

#include "game/battle/BattleAttributeManager.h"
#include "game/battle/BattleStage.h"

struct CommanderTipChange {  // an adviser has cast his skill of that round
  const BattleAttributeManager& fight;
  int camp, round;
};

// Turns a fight into steps, one after the other, on a clock of its own. What the stage shows may fail or
// never end: the fight goes on, and comes out as the server has decided it.
//   replay_ = play(*this, controller_.fight());  // remove it to skip
class BattleController {
 public:
  BattleController(const BattleResList& fight, BattleAttributeManager& heroes, BattleStage& stage,
                   Clock& clock)
      : fight_(fight), heroes_(heroes), stage_(stage), clock_(clock) {}

  Sequence fight(Node& field);  // what goes on side by side with it hangs on that node

  // When nothing has happened for ten seconds all the same.
  std::function<void()> showButtonFun = [] {};

 private:
  using Struck = std::vector<BattleAttributeManager::HitRecord>;

  Sequence playCasts(int round);
  Sequence playCast(const CommanderVo& cast);
  Sequence playPoison(const BattleVo& action);
  Sequence playAction(const BattleVo& action, milliseconds entry);
  Sequence playHit(const BattleVo& action, size_t number);
  Sequence approach(BattleSeat actor, BattleSeat target, int move, bool isFurther);
  Sequence playStrikes(const BattleVo& action, BattleSeat striker);
  Sequence playBlow(Blow blow, const BattleAttackResultVo& hit);
  Sequence playResults(const BattleAttackResultVo& hit, const std::vector<BattleSkillVo>& results, int time);

  Sequence shown(Sequence step, std::string what);
  void react(const Struck& struck, int camp, int skillId);
  void watch();

  const BattleResList& fight_;
  BattleAttributeManager& heroes_;
  BattleStage& stage_;
  Clock& clock_;
  Node* field_ = nullptr;
  int castRound_ = 0;                       // whose casts were played last
  std::optional<BattleSeat> standsBeside_;  // whom the actor has run up to
  Ref<Node> reaction_;                      // of whom was struck last
  std::optional<Lease> watch_;
};
