#include "engine/scene/Glow.h"

#include <numbers>

namespace {

class Glow : public Node {
 public:
  explicit Glow(Node& around) : around_(around) {
    around.onLeft(*this, [this] { remove(); });
  }

 protected:
  void renderContent(Painter& painter, const Look& look) override {
    if (!around_ || !around_->visible()) return;
    if (!picture_) paint(painter);
    Look behind = look.moved(around_->matrix() * Matrix::shift({at_.x, at_.y}));
    behind.alpha *= around_->alpha();
    painter.picture(behind, picture_);
  }

 private:
  // White, so that the node's tint gives the colour: the shape again and again, in rings that fade.
  void paint(Painter& painter) {
    constexpr float REACH = 8, RING = 1, DIRECTIONS = 16, STRENGTH = 0.08f;
    Rect shape = around_->extent().value_or(Rect{});
    at_ = {shape.x - REACH, shape.y - REACH, shape.width + 2 * REACH, shape.height + 2 * REACH};
    painter.beginPicture({at_.width, at_.height});
    painter.light(1);
    Matrix upright = Matrix::shift({-at_.x, -at_.y}) * around_->matrix().inverse();
    for (float radius = RING; radius <= REACH; radius += RING)
      for (float i = 0; i < DIRECTIONS; ++i) {
        float angle = i / DIRECTIONS * 2 * std::numbers::pi_v<float>;
        Point aside{radius * std::cos(angle), radius * std::sin(angle)};
        around_->render(painter, {Matrix::shift(aside) * upright, STRENGTH * (1 - radius / (REACH + RING))});
      }
    picture_ = painter.endPicture();
  }

  Ref<Node> around_;
  Picture picture_;
  Rect at_;
};

}  // namespace

void glow(Node& around, Color color) {
  Node& light = around.parent()->adopt(std::make_unique<Glow>(around), around.index());
  light.touchable(false);
  light.tint(color);
}
