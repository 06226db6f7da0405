#pragma once

#include <functional>

#include "game/economy/Quarry.h"
#include "game/ui/View.h"

// A vein is about to end: the player takes what it holds, or keeps it for little. He touches either picture.
class LongmaiPopupView : public View {
  static constexpr auto UI_NAME = "UILongmaiPopup";
  ELEMENT(Node, img_xibiank);
  ELEMENT(Node, img_xibiank2);
  ELEMENT(Label, lb_left);
  ELEMENT(Label, lb_right2);

 public:
  LongmaiPopupView(int stones, std::function<void(QuarryChoice)> chosen);
};
