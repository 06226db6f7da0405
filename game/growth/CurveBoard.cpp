/*
 * Lays four draggable points over a cubic curve and redraws its lines with each move. The points
 * and the board hold references into the caller's CubeBezier, so a drag changes that curve
 * directly, and it must outlive the board.
 */
#include "game/growth/CurveBoard.h"

#include <cmath>

#include "engine/controls/Label.h"
#include "engine/scene/Gestures.h"
#include "engine/scene/Image.h"

namespace {

constexpr Color LEG = 0x00FFFF, CURVE = 0x00FF00, POINT = 0xFF0000;

// A point of the curve, with its place beside it.
class CurvePoint : public Node {
 public:
  CurvePoint(Point& point, std::function<void()> moved) : point_(point) {
    constexpr float SIZE = 20;
    add<Fill>(SIZE, SIZE, POINT).position(-SIZE / 2, -SIZE / 2);
    place_.position(15, -10);
    place_.touchable(false);
    show();
    onPan(*this, {.moved = [this, moved = std::move(moved)](Point by) {
      // The curve's own point changes first; show() and the redraw in moved() both read it.
      point_ = point_ + by;
      show();
      moved();
    }});
  }

 private:
  void show() {
    position(point_.x, point_.y);
    place_.text(std::to_string(std::lround(point_.x)) + "," + std::to_string(std::lround(point_.y)));
  }

  Point& point_;
  Label& place_ = add<Label>("", TextStyle{.color = CURVE, .outline = 1});
};

}  // namespace

CurveBoard::CurveBoard(CubeBezier& curve) : curve_(curve) {
  for (Point& point : curve.points) add<CurvePoint>(point, [this] { drawCurve(); });
  drawCurve();
}

void CurveBoard::drawCurve() {
  constexpr int PIECES = 32;
  const auto& [start, first, second, end] = curve_.points;
  lines_.removeChildren();
  lines_.add<Line>(start, first, 2, LEG);
  lines_.add<Line>(end, second, 2, LEG);
  // Neighbouring pieces share an end, so the line has no gaps: piece 16 runs from t = 0.5 to
  // 0.53125, and the last one ends at exactly 1.
  for (int i = 0; i < PIECES; ++i)
    lines_.add<Line>(curve_.getPos(static_cast<float>(i) / PIECES),
                     curve_.getPos(static_cast<float>(i + 1) / PIECES), 4, CURVE);
}
