#pragma once

#include "engine/controls/Control.h"
#include "engine/scene/NineSlice.h"

// A fill that grows in its background, from the left unless it is told otherwise.
class ProgressBar : public Control {
 public:
  ProgressBar(float width, float height);  // a plain one
  // Takes both pictures from where they lie and stands where the background stood. The fill keeps its
  // distances to the background's edges.
  ProgressBar(NineSlice& fill, Node& background);

  float value() const { return value_; }  // 0 is empty, 1 is full
  void value(float value);
  void fromRight(bool fromRight = true) { change(fromRight_, fromRight); }

 protected:
  void layOut() override;

 private:
  Node &background_, &fill_;
  Padding inset_;
  float value_ = 0;
  bool fromRight_ = false;
};
