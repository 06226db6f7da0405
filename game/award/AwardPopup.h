#pragma once

#include <functional>
#include <vector>

#include "game/award/ItemShowVo.h"

// A row of awards that the player takes:
//   open(AWARD_POPUP, {AwardNotice::Kind::Salary, {EasyGet::getAward(AwardKind::Coin, 500)}, askForSalary});
struct AwardNotice {
  enum class Kind { Gained, Salary, Arena };  // the last two he can also leave
  Kind kind = Kind::Gained;
  std::vector<ItemShowVo> items;
  std::function<void()> taken = [] {};
};
