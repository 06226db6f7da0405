#pragma once

#include <array>

#include "engine/controls/Label.h"

// The two newest lines of the chat, beside the button that opens it. No finger feels it.
class ChatTitleView : public Node {
 public:
  explicit ChatTitleView(float left = 10);  // where the words begin

  // From now on it shows only while the lower bar of the main screen is folded: there is no room for both.
  void makeWayForBar();

 private:
  void refresh();

  Node& strip_;
  std::array<Label*, 2> labels_;  // the newest is the lower one
};
