#pragma once

#include "engine/controls/Label.h"
#include "game/ui/TimerText.h"

// On the button of the awards for being online: the time until the next one, or that it can be taken.
class OnlineView : public Node {
 public:
  OnlineView();

 private:
  void refresh();
  void gainable();

  Label& words_;
  TimerText time_{words_, [this] { gainable(); }};
};

void claimOnlineAward();  // when one can be taken
