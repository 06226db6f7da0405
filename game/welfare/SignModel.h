#pragma once

#include <vector>

#include "game/award/ItemShowVo.h"
#include "game/core/Model.h"

struct GetSignSuccessDay {};
struct GetAwardSuccessDay {};

// The player signs in once a day, and wins more for 5, 10, 20 and 30 days of a month.
class SignModel : public Model {
 public:
  int day = 0;                     // of the month, as the server has it
  std::vector<int> dayList;        // that were signed
  std::vector<int> awardTypeList;  // rows of SignAwardInfo that are still to be won

  bool isSign() const;        // today
  bool isSupplySign() const;  // and a missed day can be made up for
};

std::vector<ItemShowVo> getSignAward(int kind);  // a SignAwardInfo
int getDayNum(int month, int year);
