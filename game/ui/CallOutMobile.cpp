/*
 * Folds a board between two heights. rato_ is the share of the way between them: a drag sets it
 * directly, while the button and the end of a touch go through unfold(), which slides it to 0 or
 * 1. Either way rato() fits the board, the list and the button to it.
 */
#include "game/ui/CallOutMobile.h"

#include <numbers>

#include "engine/scene/Gestures.h"
#include "game/ui/Placing.h"

namespace {

constexpr float SPEED = 500;  // units a second
constexpr float SWIPE = 5;    // the finger's last step is longer

}  // namespace

CallOutMobile::CallOutMobile(Node& board, float minVisibleHeight)
    : board_(board), minVisibleHeight_(minVisibleHeight), maxVisibleHeight_(board.height()) {
  // The board's place has to be taken over before the board moves to 0, 0 in here.
  position(board.x(), board.y());
  board.moveTo(*this);
  board.position(0, 0);
  onSwipe(*this, [this](Point by) {
    if (std::abs(by.y) > SWIPE) open_ = by.y < 0;
  });
  onPan(*this, {.started =
                    [this] {
                      // Otherwise the slide and the finger would both set the height.
                      if (slide_) slide_->stop();
                    },
                .moved =
                    [this](Point by) {
                      if (swapEnabled) rato(rato_ + by.y / (maxVisibleHeight_ - minVisibleHeight_));
                    },
                .ended = [this](Touch& touch) { letGo(touch); }});
}

void CallOutMobile::letGo(const Touch& touch) {
  bool onButton = button_ && touch.target && button_->holds(*touch.target);
  // After a drag the nearer end wins. A touch that ends on the button goes by open_, as its tap
  // toggles that.
  unfold(swapEnabled && !onButton ? rato_ > 0.5f : open_);
}

void CallOutMobile::list(Node& list) {
  list_ = list;
  rato(rato_);
}

void CallOutMobile::btnSp(Button& toggles) {
  centerAt(toggles, toggles.bounds().center());
  toggles.onTap(*this, [this] { unfold(!open_); });
  button_ = toggles;
  rato(rato_);
}

void CallOutMobile::unfold(bool unfolds) {
  open_ = unfolds;
  // The time goes by the way that is left: 250 units take half a second, 125 a quarter.
  float goal = unfolds ? 1 : 0, way = (maxVisibleHeight_ - minVisibleHeight_) * std::abs(goal - rato_);
  if (way > 0) slide_ = tween(*this, way / SPEED * 1s).number(rato_, goal, [this](float to) { rato(to); });
}

void CallOutMobile::rato(float rato) {
  rato_ = std::clamp(rato, 0.f, 1.f);
  float more = (maxVisibleHeight_ - minVisibleHeight_) * rato_;
  board_.height(minVisibleHeight_ + more);
  // With 250 gained and the list at 40 it gets 210; at 40 or less it is hidden.
  if (list_) list_->height(std::max(0.f, more - list_->y()));
  if (list_) list_->visible(more > list_->y());
  if (button_) button_->rotation(std::numbers::pi_v<float> * rato_);
}
