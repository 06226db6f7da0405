#pragma once

#include <vector>

#include "game/award/ItemShowVo.h"
#include "game/core/Model.h"

struct SignUpdate {};  // whatever the server has told

// The player signs in once a day, and wins more for 5, 10, 20 and 30 of thirty days.
class SignModel : public Model {
 public:
  int day = 0;                     // of the thirty: today
  std::vector<int> dayList;        // that were signed
  std::vector<int> awardTypeList;  // rows of SignAwardInfo that are still to be won

  bool isSign() const;        // today
  bool isSupplySign() const;  // and a missed day can be made up for
  int tierReached() const;    // a SignAwardInfo; 0: none by the latest day
  int daysToNextTier() const;
};

std::vector<ItemShowVo> getSignAward(int kind);  // a SignAwardInfo
int getDayNum(int month, int year);
