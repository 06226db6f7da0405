#include "game/ui/MiniLoadView.h"

MiniLoadView::MiniLoadView(milliseconds delay) : View(UI_NAME) {
  if (delay <= 0ms) return;
  alpha(0);  // but there: what lies below takes no touches meanwhile
  after(delay, [this] { alpha(1); });
}
