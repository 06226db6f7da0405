#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/core/Json.h"
#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

struct UpdateActivity {
  int activeID;  // Activity::…
};
struct UpdateFriendInviteSuccess {};
struct UpdateInviteRewardSuccess {};

// How far the player is in an activity. What the parameters mean depends on it.
struct ActiveVo {
  std::vector<std::string> paramArr;
  bool isClose = false;

  std::string param(size_t place) const { return place < paramArr.size() ? paramArr[place] : ""; }
  // Many list the steps whose awards were taken first, as "1,2,".
  int taken() const;
};

// When an activity runs. The server's clock in ms.
struct ActiveInfo {
  int active_id = 0;
  int64_t start_time = 0;
  int64_t end_time = 0;
  int64_t close_time = 0;  // until then it is listed
  int64_t timelong = 0;    // the player's deadlines count from here
};

enum class ThreeDaysType { Gainable, Gained, Failed };

// The scheduled activities.
class ExcitingActivityModel : public Model {
 public:
  ExcitingActivityModel();

  OrderedMap<int, ActiveInfo> activeInfoHash;
  std::map<int, ActiveVo> activeHash;
  const ActiveVo* getActive(int activeID) const;  // null: the server has not told of it
  ActiveVo stateOf(int activeID) const;           // empty until it has

  int costIngot = 0;  // gold spent for Activity::GoldSpent

  // Inviting friends.
  bool isGetTodayReward = false;
  OrderedMap<int, int> friendRewardStates;  // 0 not yet, 1 to take, 2 taken
  std::vector<std::string> friends;

  // The seven days.
  bool isGet7Award() const;  // today's can be taken

  // The recharges of the holidays.
  std::array<int, 7> getChrisAwardGainArr() const;  // 1 to take, 2 taken

  // The goals of three days: 1 to 3.
  Json threeDayData;
  int getDayLv(int day) const;
  int getDayGainedIndex(int day) const;  // the last award taken, -1 none
  std::array<ThreeDaysType, 4> getThreeDayData(int day) const;

  int currentCustompassAwardId = 0;  // the last award for a chapter; its last two digits are the chapter

 private:
  std::vector<int> open_;  // the activities that are open
};

bool isFirstRechargeOffered();  // until its award is taken
