#pragma once

#include <vector>

#include "engine/Events.h"
#include "game/battle/BattleVo.h"
#include "game/battle/BufferInfo.h"

// The heroes of a fight as far as its replay has come: soldiers, anger and states. It shows nothing. Bars,
// icons, tips and totals listen to what it tells. Several fights may be shown at once, so each signal says
// whose it is.
class BattleAttributeManager;

struct HeroHpChange {
  const BattleAttributeManager& fight;
  BattleSeat at;
  int change;       // as the server said it
  int skillStatus;  // HitStatus::…, a word beside the number
};
struct HeroStatusWord {  // that comes without a number: a dodge, a strike before the other's
  const BattleAttributeManager& fight;
  BattleSeat at;
  int skillStatus;
};
struct HeroAngerChange {
  const BattleAttributeManager& fight;
  BattleSeat at;
};
struct BuffCame {
  const BattleAttributeManager& fight;
  BattleSeat at;
  const BufferInfo& info;
};
struct BuffWent {
  const BattleAttributeManager& fight;
  BattleSeat at;
  const BufferInfo& info;
  bool isReplaced;  // by another one of its type: nothing shows its end
};
struct FieldSettled {  // it is over, and everything as it has left it, at once
  const BattleAttributeManager& fight;
};

struct BuffVo {
  int id = 0;
  int turns = 0;  // of its bearer that are left
  const BufferInfo* info = nullptr;
};

class BattleAttributeManager : public Owner {
 public:
  explicit BattleAttributeManager(const BattleResList& fight);

  struct Fighter {
    BattleHeroVo hero;  // as he began
    int hp = 0, anger = 0;
    std::vector<BuffVo> buffs;  // in the order in which they came
    bool lives = true;

    bool isAngerFull() const { return hero.maxAnger() > 0 && anger == hero.maxAnger(); }
  };
  const std::vector<Fighter>& fighters() const { return fighters_; }

  // What is told of this fight alone:
  //   heroes.on<HeroHpChange>(*this, [this](const HeroHpChange& change) { … });
  template <class Signal, class Function>
  void on(const Owner& owner, Function function) const {
    ::on<Signal>(owner, [this, function](const Signal& signal) {
      if (&signal.fight == this) function(signal);
    });
  }
  const Fighter* fighter(BattleSeat at) const;  // null: nobody began there
  bool lives(BattleSeat at) const;
  bool has(BattleSeat at, int buffId) const;
  std::vector<BattleSeat> living(int camp) const;
  int64_t hpOf(int camp) const;  // all together

  // Whom results have reached: who dodges is not among them. Who is spared survives a fall with a last
  // soldier.
  struct HitRecord {
    BattleSeat at;
    int change;  // of his soldiers
    bool isDead;
  };
  static constexpr int ANY_TIME = 0;
  std::vector<HitRecord> changeHeroAttribute(const std::vector<BattleSkillVo>& results, int time,
                                             const std::vector<BattleSeat>& spared = {});
  void changeHeroBuff(const std::vector<BattleSkillVo>& results, int time);

  void changeAnger(BattleSeat at, int change);
  bool changeHp(BattleSeat at, int change, int skillStatus = 0);  // whether he has none left
  void fall(BattleSeat at);
  void removeBuffer(BattleSeat at, int id);
  void setBufferTime(BattleSeat at);  // his turn begins

  // However far the replay has come: to the end, or nothing changes any more.
  void settle(const BattleResList& fight);
  void halt() { emit(FieldSettled{*this}); }

 private:
  Fighter* find(BattleSeat at) { return const_cast<Fighter*>(fighter(at)); }
  void addBufferVo(const BattleSkillVo& result);

  std::vector<Fighter> fighters_;
};
