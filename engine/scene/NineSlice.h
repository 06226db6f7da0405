#pragma once

#include "engine/scene/Image.h"

// A picture that grows by its middle, while its edges keep their size. Where there is no room for both
// edges they are squeezed. Another picture leaves its size.
class NineSlice : public Image {
 public:
  NineSlice(Picture picture, const Rect& middle);  // the middle in the picture's own logical units

  // For the fill of a bar, which grows from nothing: its left end and its middle are cut off where there is
  // no room, and only the right end is squeezed. From a width of `middleMaskThreshold` on, when that is
  // above 0, the middle is squeezed all the same.
  void fixEdges(float middleMaskThreshold = 0);

 protected:
  std::optional<Rect> area() const override { return Rect{0, 0, size_.width, size_.height}; }
  void fitWidth(float width) override;
  void fitHeight(float height) override;
  void draw(Painter& painter, const Look& look) override;

 private:
  Rect middle_;
  Size size_;
  bool edgesFixed_ = false;
  float middleMaskThreshold_ = 0;
};
