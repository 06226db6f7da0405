#pragma once

#include <map>
#include <set>

#include "game/battle/AvatarView.h"
#include "game/battle/BattleAttributeManager.h"
#include "game/battle/BattleStage.h"
#include "game/battle/OuterView.h"

// What a field can do without, where it is not a battle's own.
struct FieldExtras {
  bool skills = true;  // their clips: a blow is seen without, and what advisers cast all the same
  bool sounds = true, shaking = true;
};

// The field of a battle: its map, the heroes of both camps with all that hangs over them, and the effects.
// Any scene can hold it. It is drawn for 800 × 450 and lies in the middle of a larger screen, which its map
// fills. When the heroes are settled, it is at rest at once: everybody who is left stands on his seat.
class BattleSceneView : public Node, public BattleStage {
 public:
  // All of it outlives the view. Everything on the field moves on that clock. The map is a loaded picture.
  BattleSceneView(const BattleResList& fight, const BattleAttributeManager& heroes, Clock& clock,
                  const std::string& mapPicture, FieldExtras extras = {});

  // The layers, from the ground up. Those of effects are emptied when the fight is skipped.
  Node &mapLayer, &shadowLayer, &skillDownLayer, &avatarLayer, &skillUPLayer;
  Node& outLayer;        // bars, names and the icons of states; the player can hide it
  Node& pointOutFloat;   // numbers that rise
  Node& commanderLayer;  // what advisers cast

  AvatarView* getAvatarView(BattleSeat at) const;  // null: nobody began there, or he has fallen and gone
  const BattleAttributeManager& heroes() const { return heroes_; }
  const BattleResList& fight() const { return fight_; }
  Clock& clock() const { return clock_; }
  bool showsEffects() const;   // the player can switch them off
  void cameraShake(int kind);  // 0 not at all, 1 up and down, 2 sideways
  void sound(const std::string& name);
  void hush() const;  // ends whatever of it still sounds

  Sequence runUp(BattleSeat who, BattleSeat target) override;
  Sequence spring(BattleSeat who) override;
  Sequence goHome(BattleSeat who) override;
  Sequence attack(Blow blow, std::function<void()> lands) override;
  Sequence suffer(BattleSeat who, int skillId) override;
  Sequence fall(BattleSeat who, int skillId) override;
  Sequence cast(CommanderVo cast, std::function<void()> lands) override;

 private:
  static constexpr float WIDEST_SHAKE = 14;
  struct Army {  // lies above the other one while somebody of it is there
    Node &bodies, &bars;
  };
  struct Fighter {
    AvatarView& body;
    Node& shadow;
    OuterView& bar;
  };

  void showMap(const std::string& picture);
  void addFighter(const BattleAttributeManager::Fighter& hero, const Army& army);
  const Fighter* find(BattleSeat at) const;
  static Point seatPoint(BattleSeat at);
  void put(const Fighter& fighter, Point place) const;  // with all that belongs to him
  void fade(Node& part, float alpha) const;
  void fadeBelongings(const Fighter& fighter, float alpha) const;

  void listen();
  void showHp(const HeroHpChange& change);
  void showWord(const HeroStatusWord& word);
  void showAnger(BattleSeat at) const;
  void showBuffs(BattleSeat at) const;
  void resetFormationSeat();

  void giveSight(const Fighter& actor, BattleSeat target) const;
  void endSight() const;
  Sequence shake(int kind);

  const BattleResList& fight_;
  const BattleAttributeManager& heroes_;
  Clock& clock_;
  const FieldExtras extras_;
  Node& touches_ = avatarLayer.add();  // where a tap tells of a hero, also when he has run off or fallen
  std::map<BattleSeat, Fighter> fighters_;
  Ref<Node> shaking_;
  std::set<std::string> heard_;
};
