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
  data(items);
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
