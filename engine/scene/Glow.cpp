/*
 * Paints a node's shape many times around itself into one picture, then draws that picture behind
 * the node. The painting is done at the first drawing and kept; later drawings only take over the
 * node's position and alpha. When the node is hidden nothing is drawn, and when it leaves the
 * light is removed.
 */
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
    Look behind = look.moved(Matrix::shift(around_->position() + corner_));
    behind.alpha *= around_->alpha();
    painter.picture(behind, picture_);
  }

 private:
  // White, so that the node's tint gives the colour: the shape again and again, in rings that fade.
  void paint(Painter& painter) {
    // Eight rings of sixteen copies, 128 in all. The innermost has a strength of about 0.071, the
    // outermost about 0.009.
    constexpr float REACH = 8, RING = 1, DIRECTIONS = 16, STRENGTH = 0.08f;
    Rect shape = around_->bounds();
    Point corner{shape.x - REACH, shape.y - REACH};
    painter.beginPicture({shape.width + 2 * REACH, shape.height + 2 * REACH});
    painter.light(1);
    for (float radius = RING; radius <= REACH; radius += RING)
      for (float i = 0; i < DIRECTIONS; ++i) {
        float angle = i / DIRECTIONS * 2 * std::numbers::pi_v<float>;
        Point aside{radius * std::cos(angle), radius * std::sin(angle)};
        around_->render(painter, {Matrix::shift(aside - corner), STRENGTH * (1 - radius / (REACH + RING))});
      }
    picture_ = painter.endPicture();
    // Kept relative to the node, so that the finished picture follows when the node moves.
    corner_ = corner - around_->position();
  }

  Ref<Node> around_;
  Picture picture_;
  Point corner_;  // seen from the node's position
};

}  // namespace

void glow(Node& around, Color color) {
  // Put in at the node's own index, which places the light before it in the parent's order and so
  // behind it.
  Node& light = around.parent()->adopt(std::make_unique<Glow>(around), around.index());
  light.touchable(false);
  light.tint(color);
}
