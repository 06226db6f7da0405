#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "game/core/Model.h"
#include "proto/Activities.h"

// Awards for being online so long in a day.
class OnLineModel : public Model {
 public:
  static constexpr auto timeArr = ONLINE_MINUTES;

  std::set<int> geted;       // minutes whose award was taken
  int nowGainableIndex = 0;  // the place of the next award
  int64_t onLineTime = 0;    // ms, when the server told it

  void setOnlineData(const std::string& json);  // the awards taken, as keys
  void setProgress(const std::string& json);    // the next award, and the time so far

  int nowLevel() const;  // how many awards are behind the player
  bool isEnd() const { return nowLevel() == static_cast<int>(timeArr.size()); }
  int getNowTimeReq() const { return isEnd() ? 0 : timeArr[nowLevel()]; }  // minutes for the next one

  bool isFinished() const { return nowGainableIndex >= static_cast<int>(timeArr.size()); }
  bool isNextGainable() const { return !isFinished() && getNextTime() < 1000; }
  int64_t getNextTime() const;  // ms until the next award

 private:
  int64_t told = 0;  // when, by the server's clock; 0 not yet
};
