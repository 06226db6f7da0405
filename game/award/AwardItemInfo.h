#pragma once

#include "game/core/Table.h"
#include "proto/Awards.h"

// A kind of award: how an amount of it is shown.
struct AwardItemInfo : Row {
  static constexpr auto TABLE = "awardType";
  int awardType = column("awardType");
  std::string awardName = column("awardName");
  std::string awardDesc = column("awardDesc");
  std::string awardImageRes = column("awardIamgeRes");
  std::string awardFieldName = column("awardFieldName");  // the column of AwardInfo that it stands for
  int showType = column("showType");                      // 1 an item cell, else a line "+ amount"
};

inline const AwardItemInfo* getItemByName(std::string_view name) {
  // Whatever that table calls these two.
  if (name == "紫魂") return table<AwardItemInfo>().find(AwardKind::PurpleSoul);
  if (name == "银铲") return table<AwardItemInfo>().find(AwardKind::Hoe);
  for (const AwardItemInfo& kind : table<AwardItemInfo>())
    if (kind.awardName == name) return &kind;
  return nullptr;
}
