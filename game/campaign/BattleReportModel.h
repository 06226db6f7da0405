#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/Model.h"

// Somebody's win at a point of a map, which can be watched.
struct BattleReportVo {
  std::string name;
  int lv = 0;
  int power = 0;
  std::string reportId;
};

class BattleReportModel : public Model {
 public:
  int nowBattleType = 0;  // BattleType::…: the point that the player looks at
  int nowPointId = 0;

  std::optional<BattleReportVo> fast;
  std::vector<BattleReportVo> lowests;  // with the least power
  std::vector<BattleReportVo> latests;
};
