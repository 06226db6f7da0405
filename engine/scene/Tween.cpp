/*
 * Moves a node's properties, or free numbers, over the steps of a clock. The clock's callback owns
 * the new Tween, while `running` holds only a Ref to it; the chained calls then fill in tracks and
 * options. A step turns the time passed into eased progress and hands the values to the tracks'
 * setters. Through `running`, move() finds other tweens of the same node and takes the property
 * from them.
 */
#include "engine/scene/Tween.h"

#include "engine/scene/Stage.h"

namespace {

constexpr double ROUNDING = 1e-6;

std::vector<Ref<Tween>> running;

float bounced(float t) {  // falls, and hops three times, ever lower
  constexpr float STEEPNESS = 7.5625f, PARTS = 2.75f;
  struct Hop {
    float end, middle, floor;
  };
  // At t = 0.5, t * PARTS is 1.375, which lies in the second hop: 7.5625 * (0.5 - 1.5 / 2.75)² +
  // 0.75, about 0.766. At t = 1 no hop matches, hence the 1 below.
  for (Hop hop : {Hop{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {PARTS, 2.625f, 0.984375f}})
    if (t * PARTS < hop.end) {
      float fromMiddle = t - hop.middle / PARTS;
      return STEEPNESS * fromMiddle * fromMiddle + hop.floor;
    }
  return 1;
}

float eased(Ease ease, float t) {
  float left = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::Out:
      return 1 - left * left * left;
    case Ease::InOut:
      return t < 0.5f ? 4 * t * t * t : 1 - 4 * left * left * left;
    case Ease::OutBounce:
      return bounced(t);
  }
  return t;
}

}  // namespace

Tween& tween(Node& target, Tween::Time time, Ease ease) { return tween(stage().clock(), target, time, ease); }

Tween& tween(Clock& clock, Node& target, Tween::Time time, Ease ease) {
  std::shared_ptr<Tween> tween(new Tween(target, time, ease));
  clock.animate(*tween, [tween] { tween->step(); });  // the clock lets go of it when it ends
  std::erase_if(running, [](const Ref<Tween>& other) { return !other; });
  running.emplace_back(*tween);
  return *tween;
}

Tween& Tween::move(Getter get, Setter set, float to) {
  for (const Ref<Tween>& other : running)
    if (other && other.get() != this && other->target_ == target_) other->giveUp(get);
  Node* target = target_.get();
  tracks_.push_back({get, (target->*get)(), to, [=](float value) { (target->*set)(value); }});
  return *this;
}

Tween& Tween::number(float from, float to, std::function<void(float)> set) {
  tracks_.push_back({nullptr, from, to, std::move(set)});
  return *this;
}

Tween& Tween::delay(Time delay) {
  // Time below zero is the wait. The tracks' starting values were still read when move() was
  // called, not when the wait is over.
  passed_ = -delay.count();
  return *this;
}

Tween& Tween::repeat(int runs) {
  runs_ = runs;
  return *this;
}

Tween& Tween::toAndFro() {
  toAndFro_ = true;
  return *this;
}

Tween& Tween::then(std::function<void()> done) {
  done_ = std::move(done);
  return *this;
}

// The track stays in its place: the other tween may be in the middle of its step.
void Tween::giveUp(Getter property) {
  // A tween without tracks has nothing to lose, so it must not end here.
  bool nothingLeft = !tracks_.empty();
  for (Track& track : tracks_) {
    if (track.property == property) track.set = nullptr;
    if (track.set) nothingLeft = false;
  }
  if (nothingLeft) end();
}

void Tween::step() {
  if (!target_) return end();
  passed_ += STEP_MS;
  if (passed_ < 0) return;

  bool over = passed_ + ROUNDING >= time_ * runs_;
  float now = eased(ease_, progress());
  for (size_t i = 0; i < tracks_.size(); ++i) {
    const Track& track = tracks_[i];
    if (track.set) track.set(std::lerp(track.from, track.to, now));
    // A setter may stop the tween or remove the target; the remaining setters hold a bare pointer
    // to that node.
    if (ended() || !target_) return end();
  }
  if (!over) return;
  end();
  if (done_) done_();
}

// Of the run it is in.
float Tween::progress() const {
  // With 300 ms and two runs, 400 ms gives 1.333: run 1, progress 0.333, or 0.667 on the way back.
  // At 600 ms the run is held at 1, so progress is 1 and not 0 of a third run.
  double runs = time_ > 0 ? std::min<double>((passed_ + ROUNDING) / time_, runs_) : runs_;
  int run = std::min(static_cast<int>(runs), runs_ - 1);
  auto progress = static_cast<float>(runs - run);
  return toAndFro_ && run % 2 == 1 ? 1 - progress : progress;
}
