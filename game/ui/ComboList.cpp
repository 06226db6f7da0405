/*
 * Rows that show a red ground and a tick while they are chosen, in a list that allows one choice
 * or none.
 */
#include "game/ui/ComboList.h"

ComboListItem::ComboListItem() : View(UI_NAME) {
  lb_text.outline();
  selected(false);
}

void ComboListItem::selected(bool selected) {
  img_hongsejb.visible(selected);
  img_dagou.visible(selected);
}

void ComboListItem::fitWidth(float width) {
  // In a row 200 wide the box lies at 164 and the tick at 166.
  constexpr float BOX = 36, TICK = 34;  // from the right edge
  img_hongsejb.width(width);
  img_xian.width(width);
  img_dagoukuang.x(width - BOX);
  img_dagou.x(width - TICK);
}

ComboList::ComboList() {
  choice(Choice::OneOrNone);
  arrange(column({.across = Spot::Stretched}));
  noBar();
}
