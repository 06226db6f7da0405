#include "game/ui/ButtonLineItem.h"

#include "game/ui/Parts.h"

ButtonLineItem::ButtonLineItem()
    : background_(adopt(makePicture("img_hongsejb", "UIResCommonMobile"))),
      line_(adopt(makePicture("img_xian", "UIResCommonMobile"))) {
  selected(false);
}

void ButtonLineItem::layOut() {
  constexpr float LINE = 2;
  background_.size(size_.width, size_.height - LINE);
  line_.position(0, size_.height - LINE);
  line_.width(size_.width);
}
