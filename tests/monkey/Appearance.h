#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

// What a player reads on a screen, which buttons he can use there and which pictures it shows of things and
// people: a line each, in order. Times are left out, since they pass.
std::vector<std::string> appearance(const Node& view);

// Of lists it is what stands in sight: this goes to their first rows.
void showBeginnings(const Node& view);

// What he has chosen there: the rows of lists, and tabs.
class Choices {
 public:
  explicit Choices(const Node& view);
  bool makeAgain(const Node& view) const;  // the next one that differs; false when none does

 private:
  std::vector<int> rows_;                // of each list, in the order of the tree
  std::map<std::string, bool> buttons_;  // whether those of that name can be tapped
};
