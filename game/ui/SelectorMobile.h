#pragma once

#include <vector>

#include "engine/controls/Control.h"
#include "engine/scene/Gestures.h"
#include "engine/scene/Tween.h"
#include "game/ui/MotionFilterCon.h"

// A strip of items, one of which stands in the middle. The player drags it, flicks it on by one, or taps an
// item.
class SelectorMobile : public Control {
 public:
  // The items' left edges lie `pitch` apart. It takes touches, and shows the items, over all of its size.
  SelectorMobile(float width, float height, float pitch);

  Node& addItem(std::unique_ptr<Node> item);

  int nowIndex() const { return now_; }
  void scrollToIndex(int index, bool directly = false);
  void turnLeft() { scrollToIndex(now_ - 1); }
  void turnRight() { scrollToIndex(now_ + 1); }
  void useMotionFilter(bool blurs = true) { strip_.isMotionBlurEnable = blurs; }
  void onChange(std::function<void(int index)> settled) { settled_.add(*this, std::move(settled)); }

 private:
  int count() const { return strip_.children(); }
  float offset(int index) const;  // of the item's middle from that of the control
  int getNearestIndex() const;
  void letGo(const Touch& touch);
  void comeToRest();

  MotionFilterCon& strip_;
  float pitch_;
  int now_ = 0, last_ = 0;  // where it goes, and where it last stood still
  float step_ = 0;          // of the finger, the last one
  Ref<Tween> glide_;
  Listeners<int> settled_;
};
