/*
 * Lays rewards out from left to right in a scroller and breaks them into rows. show picks the form
 * of each entry: a line with its amount, a framed cell with a count, or a single thing with its
 * words beside it. listRewards first shortens the given place so that the list ends above the
 * buttons, then adds the panel there.
 */
#include "game/award/RewardListPanel.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "game/award/AwardList.h"
#include "game/award/ItemIcon.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Parts.h"

namespace {

constexpr Color WHITE = 0xFFFFFF;

// The picture within a frame is 46 - 2 * 4 = 38 on each side.
constexpr float SIDE = 46, EDGE = 4;  // of a framed picture; a row of lines and one of these fill the panel

// With the amount in its corner.
struct ItemCell : Node {
  explicit ItemCell(const ItemShowVo& item) {
    adopt(makePicture("img_djkuang", "UIResCommonMobile")).size(SIDE, SIDE);
    adopt(makeIcon(item, {SIDE - 2 * EDGE, SIDE - 2 * EDGE})).position(EDGE, EDGE);
    Label& count =
        add<Label>(std::to_string(item.number), TextStyle{.size = 16, .color = WHITE, .outline = 1});
    count.position(SIDE - count.width() - EDGE, SIDE - count.height() - 3);
    count.touchable(false);  // the tip of what lies below it opens all the same
  }
};

// A small picture and "+500".
struct AmountLine : Node {
  explicit AmountLine(const ItemShowVo& item) {
    constexpr float ICON = 32;  // also while the picture is still on its way
    add<DisplayImageLoader>(item.iconRes, Size{ICON, ICON});
    Label& amount = add<Label>("+" + std::to_string(item.number),
                               TextStyle{.size = 18, .color = WHITE, .bold = true, .outline = 1});
    amount.position(ICON + 4, std::trunc((ICON - amount.height()) / 2));
  }
};

Node& show(const ItemShowVo& item, Node& place) {
  // isItem has to be tested first: a line stays a line whatever its amount.
  if (!item.isItem) return place.add<AmountLine>(item);
  if (!isSingle(item)) return place.add<ItemCell>(item);
  auto& thing = place.add<AwardItem>(
      AwardLooks{.words = AwardLooks::Words::Beside, .frame = SIDE, .icon = SIDE - 2 * EDGE, .size = 16});
  thing.show(item);
  return thing;
}

}  // namespace

RewardListPanel::RewardListPanel(const std::vector<ItemShowVo>& items, Size area) {
  size(area.width, area.height);
  fullBar();
  settle();
  const float room = window().width;  // beside the bar
  constexpr float GAP = 10, ROW_GAP = 6;
  Point at;
  float rowHeight = 0;
  bool wasItem = false;
  for (const ItemShowVo& item : items) {
    Node& shown = show(item, content());
    // A row breaks where lines and items meet or where the next entry doesn't fit. With room 200,
    // three cells of 46 and their gaps bring at.x to 168, and 168 + 46 = 214 starts a new row. The
    // test at.x > 0 keeps an entry wider than the room from leaving an empty row before it.
    const bool startsRow = at.x > 0 && (item.isItem != wasItem || at.x + shown.width() > room);
    if (startsRow) at = {0, at.y + rowHeight + ROW_GAP};
    shown.position(at.x, at.y);
    at.x += std::trunc(shown.width()) + GAP;
    rowHeight = shown.height();
    wasItem = item.isItem;
  }
}

void listRewards(Node& panel, const std::vector<ItemShowVo>& items, Rect place) {
  // Only direct children count. A place from y = 78 with height 144 and a button at y = 200 leaves
  // a height of 122. The place shrinks as the loop goes on, so the highest overlapping button
  // decides, and one that starts above the place leaves 0.
  for (int i = 0; i < panel.children(); ++i) {
    const Rect element = panel.child(i).bounds();
    if (dynamic_cast<Button*>(&panel.child(i)) && !element.common(place).empty())
      place.height = std::max(0.f, element.y - place.y);
  }
  panel.add<RewardListPanel>(items, Size{place.width, place.height}).position(place.x, place.y);
}
