#pragma once

#include <map>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

struct DailyQuestUpdate {
  int id;
};
struct DailyActionUpdate {
  int id;
};

// What is done for quests: several can share one.
struct DailyActionVo {
  int nowCount = 0;
  int needCount = 0;
};

struct DailyQuestVo {
  int id = 0;                // a DailyQuestInfo
  std::vector<int> actions;  // rows of DailyActionInfo
  bool awardGained = false;

  int percent() const;
};

class DailyModel : public Model {
 public:
  OrderedMap<int, DailyQuestVo> questV;
  std::map<int, DailyActionVo> actionV;
  int nowQuestId = 0;  // the one that the player looks at
};
