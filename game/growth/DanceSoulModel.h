#pragma once

#include <vector>

#include "game/core/Model.h"
#include "game/growth/DanceSoulConfigEffect.h"
#include "game/growth/DanceSoulTypeVo.h"

struct DanceSoulLvUp {  // one soul has gained
  int id;
  int level;
  int exp;
};
struct DanceSoulServerRes {};  // too many have to show each

// The war souls: eight properties that grow together.
class DanceSoulModel : public Model {
 public:
  DanceSoulModel();

  const std::vector<DanceSoulTypeVo>& getVos() const { return souls; }
  DanceSoulTypeVo* getVo(int id);
  bool isFullLv() const;

  DanceSoulConfigEffect configEffect;

 private:
  std::vector<DanceSoulTypeVo> souls;
};

int getLvReq(int level);  // the experience that leads to the next; -1 for a level that has no row, such as 0
int totalExp(int level, int exp);  // all that led there
