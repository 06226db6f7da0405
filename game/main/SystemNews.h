#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/core/Model.h"

struct SystemNewsCom {};

// An announcement for the notice bar.
struct SystemNewsVo {
  int id = 0;
  std::string content;  // markup
  int interval = 0;     // seconds between repeats, 0 it is shown once
  int64_t expire = 0;   // the end of the repeats; the server's clock in ms, 0 none
};

class SystemNewsModel : public Model {
 public:
  std::vector<SystemNewsVo> waiting;                    // to be shown in this order
  std::set<std::pair<int64_t, std::string>> inTheChat;  // of those that repeat, by their end and their words
};
