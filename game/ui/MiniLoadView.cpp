#include "game/ui/MiniLoadView.h"

MiniLoadView::MiniLoadView() : View(UI_NAME) {
  // A load that is over at once shows nothing: the box would only flash.
  alpha(0);
  after(300ms, [this] { alpha(1); });
}
