/*
 * Turns the steps of a clock into frames of a film that several clips may share. Each step adds a
 * share of a frame to a running sum, and a whole one moves the clip on within its range or, at the
 * end, tells the listeners and begins again.
 */
#include "engine/scene/Clip.h"

#include <stdexcept>

void Film::add(const std::string& action, const std::vector<Picture>& frames) {
  if (frames.empty()) throw std::invalid_argument("Empty texture array");
  if (has(action)) throw std::invalid_argument("an action is there already: " + action);
  // The range is taken before and after the frames go in: four added to a film of eight become 8
  // to 11.
  int first = this->frames();
  frames_.insert(frames_.end(), frames.begin(), frames.end());
  actions_[action] = {first, this->frames() - 1};
}

Film::Range Film::action(const std::string& name) const {
  auto known = actions_.find(name);
  if (known == actions_.end()) throw std::invalid_argument("播放未添加动作：" + name);
  return known->second;
}

Clip::Clip(std::shared_ptr<const Film> film, float rate)
    : film_(std::move(film)), range_(film_->all()), rate_(rate) {
  if (frames() == 0) throw std::invalid_argument("Empty texture array");
}

Clip::Clip(std::vector<Picture> frames, float rate)
    : Clip(std::make_shared<const Film>(std::move(frames)), rate) {}

std::unique_ptr<Clip> Clip::clone() const { return std::make_unique<Clip>(film_, rate_); }

void Clip::runOn(Clock& clock) {
  // A new lease takes the place of the old one, so that a clip put on a second clock is not moved
  // by both.
  clock_.emplace(*this);
  clock.animate(*clock_, [this] { tick(); });
}

void Clip::stop() {
  pause();
  currentFrame(range_.first);
}

void Clip::playFrames(int first, int last) {
  range_ = {std::clamp(first, 0, frames() - 1), std::clamp(last, 0, frames() - 1)};
  // Time left over from the previous range would cut the first frame short.
  due_ = 0;
  ++begun_;
  currentFrame(range_.first);
  play();
}

void Clip::playAction(const std::string& name) {
  auto [first, last] = film_->action(name);
  playFrames(first, last);
}

void Clip::currentFrame(int frame) {
  frame_ = std::clamp(frame, 0, frames() - 1);
  redraw();
}

void Clip::tick() {
  constexpr double ROUNDING = 1e-6;
  // At 12 frames a second a step is worth 0.2, so the fifth one brings the next frame. The
  // tolerance is there because such sums may end just below 1.
  due_ += rate_ * STEP_MS / 1000;
  if (due_ < 1 - ROUNDING) return;
  due_ = std::min(due_ - 1, 1.);  // a rate beyond the clock's gives one frame a step
  if (playing_) advance();
  if (!ended()) stepped_.call();
}

void Clip::advance() {
  if (frame_ < range_.last) return currentFrame(frame_ + 1);
  completed_.call();
  // A listener may have paused the clip, taken it off its clock or chosen another range, so all
  // three are looked at afresh.
  if (playing_ && running()) currentFrame(range_.first);
}

std::optional<Rect> Clip::area() const {
  Size full = film_->frame(frame_).size;
  return Rect{0, 0, full.width, full.height};
}

void Clip::draw(Painter& painter, const Look& look) { painter.picture(look, film_->frame(frame_)); }
