#include "game/award/AwardImageListUI.h"

#include "game/award/ItemIcon.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"

AwardImageListUI::AwardImageListUI(const std::vector<ItemShowVo>& items, Size area, Size tile, float gap)
    : tile_(tile), gap_(gap) {
  size(area.width, area.height);
  vertical(false);
  horizontal(true);
  noBar();
  steps({tile.width + gap, 0});  // the frames below it stand still
  data(items);
}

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
