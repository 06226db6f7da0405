#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

struct ActivityDataCom {};
struct UpdateOneData {};

// An award of such an activity.
struct SemActivityAwardVo {
  struct Award {
    int type = 0;  // an Icon, or what kind of thing the row describes
    int count = 0;
    std::optional<int> itemId = {};  // its row
    bool operator==(const Award&) const = default;
  };
  std::vector<Award> awardInfos;
  int state = 0;          // 0 not yet, 1 to take, 2 taken
  std::string awardTerm;  // what it asks for, as markup
  bool operator==(const SemActivityAwardVo&) const = default;
};

// An activity that the server made up. Times are its clock's in ms, 0 for no limit.
struct SemActivityVo {
  int64_t activityId = 0;
  std::string title;
  std::string activityDis;      // lines of markup, each ends with ";"
  std::string activityIconUrl;  // pictures on the web, empty for none
  std::string activityTitleUrl;
  int64_t startTime = 0, endTime = 0;
  int64_t bonusStartTime = 0, bonusEndTime = 0;
  std::vector<SemActivityAwardVo> awardList;  // the server knows each by its place
  bool operator==(const SemActivityVo&) const = default;
};

class SemActivityModel : public Model {
 public:
  OrderedMap<int64_t, SemActivityVo> activities;  // in the server's order
};
