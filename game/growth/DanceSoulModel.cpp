/*
 * Holds the model's own copy of the soul table, which can be changed through getVo, and looks
 * levels up in their table.
 */
#include "game/growth/DanceSoulModel.h"

#include <algorithm>

#include "game/growth/DanceSoulLvInfo.h"

DanceSoulModel::DanceSoulModel() : souls(table<DanceSoulTypeVo>().begin(), table<DanceSoulTypeVo>().end()) {}

DanceSoulTypeVo* DanceSoulModel::getVo(int id) {
  const auto soul = std::ranges::find(souls, id, &DanceSoulTypeVo::id);
  return soul == souls.end() ? nullptr : &*soul;
}

bool DanceSoulModel::isFullLv() const {
  const int top = table<DanceSoulLvInfo>().highest().level;
  return std::ranges::all_of(souls, [top](const DanceSoulTypeVo& soul) { return soul.lv >= top; });
}

int getLvReq(int level) {
  const DanceSoulLvInfo* info = table<DanceSoulLvInfo>().find(level);
  return info ? info->exp : -1;
}

// The exp passed in starts the sum: level 3 with 50 gives 50 plus the rows below 3.
int totalExp(int level, int exp) {
  for (const DanceSoulLvInfo& info : table<DanceSoulLvInfo>())
    if (info.level < level) exp += info.exp;
  return exp;
}
