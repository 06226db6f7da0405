#include "engine/controls/Glide.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float BEYOND = 0.4f;     // how much of a pull counts beyond an edge
constexpr float FRICTION = 0.95f;  // what is left of the speed after a step
constexpr float SPRING = 0.2f;     // how much of the way back one step makes
constexpr float CRAWL = 0.15f;     // slower than this is rest

}  // namespace

float Glide::aim() const { return at_ + speed_ / (1 - FRICTION); }

void Glide::put(float at) {
  at_ = at;
  speed_ = pulled_ = 0;
}

void Glide::pull(float by, float end) {
  bool beyond = at_ < 0 || at_ > end;
  at_ += beyond ? by * BEYOND : by;
  pulled_ += by;
}

// The finger's speed, evened out: single steps bring none or two of its movements.
void Glide::hold() {
  speed_ = (speed_ + pulled_) / 2;
  pulled_ = 0;
}

bool Glide::go(float end) {
  at_ += speed_;
  float edge = std::clamp(at_, 0.f, end);
  if (at_ != edge) {
    speed_ *= BEYOND;
    at_ += (edge - at_) * SPRING;
  }
  speed_ *= FRICTION;
  if (std::abs(speed_) > CRAWL || std::abs(at_ - edge) > CRAWL) return true;
  put(std::min(std::round(edge), end));  // on whole units, where text is sharp
  return false;
}
