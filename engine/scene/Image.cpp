/*
 * Draws pictures and plain rectangles and measures pictures and lines. Setters store the new value
 * and then ask for a redraw.
 */
#include "engine/scene/Image.h"

void Image::picture(Picture picture) {
  picture_ = std::move(picture);
  redraw();
}

std::optional<Rect> Image::area() const {
  // Without a picture there is no area at all, which differs from one of size nothing.
  if (!picture_) return {};
  return Rect{0, 0, picture_.size.width, picture_.size.height};
}

void Image::draw(Painter& painter, const Look& look) { painter.picture(look, picture_); }

void Fill::color(Color color) {
  color_ = color;
  redraw();
}

void Fill::corners(const std::array<float, 4>& alphas) {
  corners_ = alphas;
  redraw();
}

void Fill::fitWidth(float width) {
  size_.width = width;
  redraw();
}

void Fill::fitHeight(float height) {
  size_.height = height;
  redraw();
}

void Fill::draw(Painter& painter, const Look& look) {
  painter.fill(look, {0, 0, size_.width, size_.height}, color_, corners_);
}

std::optional<Rect> Line::area() const {
  float around = thickness_ / 2 + 1;  // the soft edge
  return Rect{std::min(from_.x, to_.x) - around, std::min(from_.y, to_.y) - around,
              std::abs(to_.x - from_.x) + 2 * around, std::abs(to_.y - from_.y) + 2 * around};
}
