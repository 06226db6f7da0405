/*
 * Offers two ways to end a vein as pictures, and passes the choice on after removing itself.
 */
#include "game/economy/LongmaiPopupView.h"

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"

LongmaiPopupView::LongmaiPopupView(int stones, std::function<void(QuarryChoice)> chosen) : View(UI_NAME) {
  lb_left.text("×" + std::to_string(stones));
  lb_right2.text("×" + std::to_string(STONES_WITH_VEIN));
  // This has to come before the calls of offer, which make just the two frames touchable again.
  for (int i = 0; i < children(); ++i) child(i).touchable(false);
  const auto offer = [this, chosen](Node& frame, QuarryChoice choice) {
    frame.touchable(true);
    frame.cursor(HAND);
    onTap(frame, [this, chosen, choice](Touch&) {
      remove();
      chosen(choice);
    });
  };
  offer(img_xibiank, QuarryChoice::Stone);
  offer(img_xibiank2, QuarryChoice::Muti);
}
