#pragma once

#include "game/battle/AvatarView.h"
#include "game/battle/BattleAttributeManager.h"
#include "game/battle/BattleStage.h"

// The field of a battle: its map, the heroes of both camps with all that hangs over them, and the effects.
// Any scene can hold it. It is drawn for 800 × 450 and lies in the middle of a larger screen.
class BattleSceneView : public Node, public BattleStage {
 public:
  // All of it outlives the view. Everything on the field moves on that clock.
  BattleSceneView(const BattleResList& fight, const BattleAttributeManager& heroes, Clock& clock,
                  const std::string& mapPicture);

  // The layers, from the ground up.
  Node &mapLayer, &shadowLayer, &skillDownLayer, &avatarLayer, &skillUPLayer;
  Node& outLayer;        // bars, names and the icons of states; the player can hide it
  Node& pointOutFloat;   // numbers that rise
  Node& commanderLayer;  // what advisers cast

  AvatarView* getAvatarView(BattleSeat at) const;  // null: nobody began there, or he has fallen and gone
  const BattleAttributeManager& heroes() const { return heroes_; }
  const BattleResList& fight() const { return fight_; }
  Clock& clock() const { return clock_; }
  void cameraShake(int kind);  // 1 up and down, 2 sideways

  // Everybody who is left back on his seat, as the fight has ended; nothing is under way any more.
  void resetFormationSeat();

  Sequence runUp(BattleSeat who, BattleSeat target) override;
  Sequence spring(BattleSeat who) override;
  Sequence goHome(BattleSeat who) override;
  Sequence attack(Blow blow, std::function<void()> lands) override;
  Sequence suffer(BattleSeat who, int skillId) override;
  Sequence fall(BattleSeat who, int skillId) override;
  Sequence cast(CommanderVo cast, std::function<void()> lands) override;

 private:
  const BattleResList& fight_;
  const BattleAttributeManager& heroes_;
  Clock& clock_;
};
