/*
 * Scrolls on each axis just far enough to show an item.
 */
#include "game/ui/ScrollToSee.h"

#include <algorithm>

void scrollToSee(Scroller& scroller, const Node& item) {
  // From 0 with room for 100, an item from 150 to 180 gives 80. One larger than the room shows its
  // beginning.
  const auto nearest = [](float from, float begin, float end, float room) {
    return std::min(begin, std::max(from, end - room));
  };
  const Point now = scroller.scrolled();
  const Rect place = item.bounds(scroller.content());
  scroller.scrollTo({nearest(now.x, place.x, place.right(), scroller.width()),
                     nearest(now.y, place.y, place.bottom(), scroller.height())});
}
