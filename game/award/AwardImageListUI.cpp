/*
 * Shows item pictures side by side in a scroller that is dragged sideways in steps of one picture.
 * data() can refill the row later: it empties it, goes back to the start and places the new
 * pictures. The width that measure() reports is also what layOut() holds against the scroll
 * position to decide whether the arrow is shown.
 */
#include "game/award/AwardImageListUI.h"

#include "engine/scene/Gestures.h"
#include "game/award/ItemIcon.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"

AwardImageListUI::AwardImageListUI(const std::vector<ItemShowVo>& items, Size area, Size tile, float gap)
    : arrow_(adopt(makePicture("btn_youjtbutton", "UIResCommonMobile"))), tile_(tile), gap_(gap) {
  size(area.width, area.height);
  vertical(false);
  horizontal(true);
  noBar();
  steps({tile.width + gap, 0});  // the frames below it stand still
  constexpr float ARROW = 20;
  arrow_.name("more");
  arrow_.size(ARROW, ARROW);
  arrow_.position(area.width - ARROW / 2, std::round((tile.height - ARROW) / 2) + 5);
  onTap(arrow_, [this](Touch&) { scrollTo({scrolled().x + tile_.width + gap_, 0}, 300ms); });
  data(items);
}

void AwardImageListUI::layOut() {
  Scroller::layOut();
  arrow_.visible(scrolled().x + window().width < measure(window()).width);
}

// Rounds the hidden part up to whole steps, so that the last stop is a full step too: a row of 230
// in a window of 100 hides 130, which steps of 50 turn into 150, and the width is 250.
Size AwardImageListUI::measure(Size window) {
  const Size row = Scroller::measure(window);
  const float step = tile_.width + gap_, hidden = std::max(0.f, row.width - window.width);
  return {hidden > 0 ? window.width + std::ceil(hidden / step) * step : row.width, row.height};
}

void AwardImageListUI::data(const std::vector<ItemShowVo>& items) {
  content().removeChildren();
  scrollTo({});
  for (Point at{1, 5}; const ItemShowVo& item : items) {
    Node& picture = content().adopt(makeIcon(item, tile_));
    picture.position(at.x, at.y);
    toolTipTouch(picture, tip<TxtTip>(item.getTip()));
    at.x += tile_.width + gap_;
  }
}
