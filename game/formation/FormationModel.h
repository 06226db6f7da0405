#pragma once

#include <string>
#include <utility>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"
#include "game/formation/LineUp.h"

struct FormationOpened {
  int id;
};
struct SeatOpened {};

// Somebody whom the player is about to fight.
struct FormationVo {
  int heroId = 0;
  int position = 0;  // seat 1 to 16
  int hp = 0;
  int nuQi = 0;  // anger at the start
  bool operator==(const FormationVo&) const = default;
};

// What the campaign offers at a point.
namespace FightEnable {
enum { Attack = 1, Again = 2, LookOnly = 3, LevelTooLow = 4 };
}

// The battle that comes next. Whoever starts one sets it whole.
struct Fight {
  int type = 0;            // BattleType::…
  int64_t stronghold = 0;  // the point, node or rival
  int mapId = 0;
  std::string strongholdName;
  int pointLevel = 0;  // of the enemies
  std::vector<FormationVo> enemies;
  std::string battleMapUrl;  // the picture behind it
  int enable = FightEnable::Attack;

  bool isNotRepeat() const { return enable == FightEnable::Again || enable == FightEnable::LookOnly; }
  LineUp enemyLineUp() const;
};

// A battle of the board game, which asks for it itself.
struct BoardBattle {
  int battleType;
};

class FormationModel : public Model {
 public:
  int currentlyZhenfaId = 1;  // the formation that fights
  int newFormationId = -1;    // marked as new until the player picks it
  int newSkillId = -1;        // a lead skill just learnt, marked as new likewise
  Fight fight;

  // All formations of the player, the one opened last at the end.
  const OrderedMap<int, LineUp>& getAllFormation() const { return lineUps; }
  bool isUpFormation(int heroId) const;

  // The server's list: what it does not name stays. Tells what has opened since the last one.
  void setFormations(const std::vector<std::pair<int, LineUp>>& list);

 private:
  OrderedMap<int, LineUp> lineUps;
};
