/*
 * Flies a ball along a path with one tween that takes t from 0 to 1. On landing the ball goes and
 * the callback runs, while the node stays for TRACE_TIME so that the last traces can shrink, and
 * then removes itself.
 */
#include "game/growth/DanceSoulBallEffect.h"

#include "engine/scene/Stage.h"
#include "engine/scene/Tween.h"
#include "game/ui/Effects.h"

using Config = DanceSoulConfigEffect;

DanceSoulBallEffect::DanceSoulBallEffect(const CubeBezier& path, std::function<void()> landed)
    : path_(path), ball_(addEffect(*this, CLIP, stage().clock(), path.getPos(0))) {
  touchable(false);
  tween(*this, Config::PATH_TIME)
      .number(0, 1, [this](float t) { fly(t); })
      .then([this, landed = std::move(landed)] {
        ball_.remove();
        after(Config::TRACE_TIME, [this] { remove(); });
        landed();
      });
}

void DanceSoulBallEffect::fly(float t) {
  // At t = 0.08 a trace is left at 0.07, and the next is due at 0.14. A call leaves one at most,
  // so after a slow frame the following calls catch up.
  if (t - traced_ >= Config::GAP) leaveTrace(path_.getPos(traced_ += Config::GAP));
  const Point at = path_.getPos(t);
  ball_.position(at.x, at.y);
}

void DanceSoulBallEffect::leaveTrace(Point at) {
  Clip& trace = addEffect(*this, CLIP, stage().clock(), at);
  trace.index(0);
  trace.scale(Config::START_SIZE);
  tween(trace, Config::TRACE_TIME, Ease::Out).scale(Config::END_SIZE).then([&trace] { trace.remove(); });
}
