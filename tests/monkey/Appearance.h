#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/controls/AnyList.h"
#include "engine/controls/Button.h"

// What a player reads on a screen, which buttons he can use there and which pictures it shows of things and
// people: a line each, in order. Times are left out, since they pass.
std::vector<std::string> appearance(const Node& view);

// While this lives, its lists show all their rows: which of them stand in sight depends on their order.
class Unrolled {
 public:
  explicit Unrolled(const Node& view);
  Unrolled(const Unrolled&) = delete;
  ~Unrolled();

 private:
  std::vector<std::pair<Ref<AnyList>, Size>> lists_;
};

// Where a screen begins depends on what the player has by then. This goes to the tab that was chosen before,
// and from row to row of its lists.
class Choices {
 public:
  explicit Choices(const Node& view);
  bool makeNext(const Node& view);  // false when all have been made

 private:
  Button* tabBefore(const Node& view) const;

  std::map<std::string, bool> buttons_;  // whether those of that name could be tapped
  int tabs_ = 5;                         // that it may still go to
  int next_ = 0;                         // of all rows
};
