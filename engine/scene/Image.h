#pragma once

#include <array>

#include "engine/scene/Node.h"

// One picture at its own size. Setting width or height stretches it.
class Image : public Node {
 public:
  Image() = default;
  explicit Image(Picture picture) : picture_(std::move(picture)) {}

  const Picture& picture() const { return picture_; }
  void picture(Picture picture);  // the new one's size counts; the scale stays

 protected:
  std::optional<Rect> area() const override;
  std::optional<Rect> opaque() const override { return picture_.isOpaque ? area() : std::nullopt; }
  void draw(Painter& painter, const Look& look) override;

 private:
  Picture picture_;
};

// A rectangle of one colour. A transparent one still takes touches.
class Fill : public Node {
 public:
  Fill(float width, float height, Color color = BLACK) : size_{width, height}, color_(color) {}

  void color(Color color);
  // How opaque each corner is: left top, right top, left bottom, right bottom.
  void corners(const std::array<float, 4>& alphas);

 protected:
  std::optional<Rect> area() const override { return Rect{0, 0, size_.width, size_.height}; }
  void fitWidth(float width) override;
  void fitHeight(float height) override;
  void draw(Painter& painter, const Look& look) override;

 private:
  Size size_;
  Color color_;
  std::array<float, 4> corners_{1, 1, 1, 1};
};

// A straight line with soft edges.
class Line : public Node {
 public:
  Line(Point from, Point to, float thickness, Color color)
      : from_(from), to_(to), thickness_(thickness), color_(color) {
    touchable(false);
  }

 protected:
  std::optional<Rect> area() const override;
  void draw(Painter& painter, const Look& look) override {
    painter.line(look, from_, to_, thickness_, color_);
  }

 private:
  Point from_, to_;
  float thickness_;
  Color color_;
};
