#include "game/growth/DanceSoulModel.h"

#include <algorithm>

#include "game/growth/DanceSoulLvInfo.h"

DanceSoulModel::DanceSoulModel() : souls(table<DanceSoulTypeVo>().begin(), table<DanceSoulTypeVo>().end()) {}

DanceSoulTypeVo* DanceSoulModel::getVo(int id) {
  const auto soul = std::ranges::find(souls, id, &DanceSoulTypeVo::id);
  return soul == souls.end() ? nullptr : &*soul;
}

bool DanceSoulModel::isFullLv() const {
  return std::ranges::all_of(souls, [](const DanceSoulTypeVo& soul) { return getLvReq(soul.lv) <= 0; });
}

int getLvReq(int level) {
  const DanceSoulLvInfo* info = table<DanceSoulLvInfo>().find(level);
  return info ? info->exp : -1;
}
