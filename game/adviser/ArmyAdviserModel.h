#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/core/Model.h"
#include "proto/home.pb.h"

struct ArmyAdviserUpdate {};

// The adviser of a player.
struct ArmyAdviserVo {
  static constexpr int STARS = 10;  // levels of each title

  int level = 0;
  int exp = 0;                // within the level
  std::vector<int> skillSeq;  // in the order of their places

  const ArmyAdviserLevelInfo* lvInfo() const { return table<ArmyAdviserLevelInfo>().find(level); }
  const ArmyAdviserLevelInfo* nextLevel() const;            // null at the top
  const ArmyAdviserSkillInfo* skillAt(size_t place) const;  // null: none that the table knows
};
ArmyAdviserVo adviserOf(const msg::CommanderResMsg& message);

// What the last study with him has brought.
struct ArmyAdviserOfferVo {
  static constexpr int DOUBLE = 2, CRITICAL = 10;
  int exp = 0;
  int crit = 0;  // DOUBLE, CRITICAL or anything else
};

class ArmyAdviserModel : public Model {
 public:
  std::optional<ArmyAdviserVo> adviser;  // none before the server has told of him
  std::optional<ArmyAdviserOfferVo> offer;
};

std::string titleImage(int level);  // of the title that he has at that level

// The characters of a skill's name, as pictures.
std::vector<std::string> getSkillName(int effectId);
