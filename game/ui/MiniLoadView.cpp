#include "game/ui/MiniLoadView.h"

MiniLoadView::MiniLoadView(milliseconds delay) : View(UI_NAME) {
  if (delay <= 0ms) return;
  visible(false);
  after(delay, [this] { visible(true); });
}
