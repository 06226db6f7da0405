/*
 * Fits a row's red ground and the line at its foot to the row's size.
 */
#include "game/ui/ButtonLineItem.h"

#include "game/ui/Parts.h"

ButtonLineItem::ButtonLineItem(float width, float height)
    : background_(adopt(makePicture("img_hongsejb", "UIResCommonMobile"))),
      line_(adopt(makePicture("img_xian", "UIResCommonMobile"))) {
  resize({width, height});
  selected(false);
}

// At a height of 40 the ground takes 38, and the line starts there.
void ButtonLineItem::layOut() {
  constexpr float LINE = 2;
  background_.size(size_.width, size_.height - LINE);
  line_.position(0, size_.height - LINE);
  line_.width(size_.width);
}
