#pragma once

#include <vector>

#include "game/core/Model.h"
#include "game/formation/FormationModel.h"

struct GongxunUpdate {};

// A place of the merit field.
struct GongxunPointInfoVO {
  int pointLevel = 0;  // of its enemies
  bool isBoss = false;
  int award = 0;                     // merit for a win
  std::vector<FormationVo> enemies;  // none: they are beaten

  bool isBeaten() const { return enemies.empty(); }
  bool operator==(const GongxunPointInfoVO&) const = default;
};

class GongxunModel : public Model {
 public:
  int level = 0;
  std::vector<GongxunPointInfoVO> pointInfos;  // top left, down left, top right, down right, centre
};
