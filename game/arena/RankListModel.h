/*
 * Holds the ranking between server and panel. Changing rankList announces nothing, so whoever
 * fills it emits RankListDataChange afterwards.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/core/Model.h"

struct RankListDataChange {};

struct RankListVo {
  int64_t userId = 0;
  int rank = 0;
  std::string name;
  int level = 0;
  std::string leagueName;
};

class RankListModel : public Model {
 public:
  std::vector<RankListVo> rankList;  // by rank
};
