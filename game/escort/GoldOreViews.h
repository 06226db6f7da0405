#pragma once

#include "game/escort/GoldOreModel.h"
#include "game/ui/View.h"

struct EnterKdds {};  // the player looks at the holes of the selected level
struct OutKdds {};    // and back at all levels

// All levels, side by side, and how often the player can still take a hole today. Its layout has what the
// holes look like, too.
class GoldOreTitleView : public View {
  static constexpr auto UI_NAME = "UIGoldOreTitle";
  ELEMENT(Label, lb_icon);
  ELEMENT(Button, btn_gmcsbutton);
  ELEMENT(Button, btn_sjjlbutton);
  ELEMENT(Button, btn_wfsmbutton);

 public:
  GoldOreTitleView();

 private:
  void buyAttempt();
};

class KddsView;

// The holes of the selected level, each at its place on the slope.
class GoldOreView : public Node {
 public:
  explicit GoldOreView(const GoldOreTitleView& looks);

 private:
  void setView(int level);
  void fill();
  void removeBox();

  const GoldOreTitleView& looks_;
  std::vector<KddsView*> list_;
};

// What can be done with a hole: to take a free one, to rob another player's, to harvest one's own. It tells
// how the hole was when it opened.
struct HoleSeen {
  int level, index;
  GoldOreVo hole;   // heroId 0: it is free
  int allGold = 0;  // coins in it
  int minute = 0;   // that he has dug there
};
void openHole(const Owner& opener, const HoleSeen& hole);

std::string mineName(int level);  // "img_2ji": the picture of its name
