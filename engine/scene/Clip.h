#pragma once

#include <map>
#include <optional>

#include "engine/scene/Node.h"

// The frames of a clip and the actions they belong to. All clips that show them share them.
class Film {
 public:
  Film() = default;
  explicit Film(std::vector<Picture> frames) : frames_(std::move(frames)) {}

  // Appends the frames of one action, such as a figure's blow.
  void add(const std::string& action, const std::vector<Picture>& frames);

  struct Range {
    int first, last;
  };
  Range all() const { return {0, frames() - 1}; }
  Range action(const std::string& name) const;
  bool has(const std::string& action) const { return actions_.contains(action); }

  int frames() const { return static_cast<int>(frames_.size()); }
  const Picture& frame(int index) const { return frames_[static_cast<size_t>(index)]; }

 private:
  std::vector<Picture> frames_;
  std::map<std::string, Range> actions_;
};

// Pictures one after the other, over and over, at a rate of their own. It moves only while it is on a
// clock, by at most one frame a step, and never skips one: the game counts on single frames.
class Clip : public Node {
 public:
  static constexpr float USUAL_RATE = 12;  // frames a second

  explicit Clip(std::shared_ptr<const Film> film, float rate = USUAL_RATE);
  explicit Clip(std::vector<Picture> frames, float rate = USUAL_RATE);
  std::unique_ptr<Clip> clone() const;  // the same frames at the same rate, on no clock yet

  void runOn(Clock& clock);
  void rest() { clock_.reset(); }  // off its clock, on the frame it shows
  bool running() const { return clock_.has_value(); }

  void play() { playing_ = true; }
  void pause() { playing_ = false; }     // on the frame it shows
  void stop();                           // on the first frame
  void playFrames(int first, int last);  // only these, from the first one on
  void playAction(const std::string& name);
  bool playing() const { return playing_; }
  int begun() const {
    return begun_;
  }  // how many actions so far: whoever waits for one can tell it from the next

  int currentFrame() const { return frame_; }  // from 0
  void currentFrame(int frame);
  int frames() const { return film_->frames(); }
  int lastFrame() const { return range_.last; }  // of those that play
  const Film& film() const { return *film_; }
  float rate() const { return rate_; }
  void rate(float rate) { rate_ = rate; }

  // After every frame's time on the clock, also while it is paused.
  void onStep(const Owner& owner, std::function<void()> stepped) { stepped_.add(owner, std::move(stepped)); }
  // When the last frame has had its time. Then it starts again, unless it is paused or taken off meanwhile.
  void onComplete(const Owner& owner, std::function<void()> completed) {
    completed_.add(owner, std::move(completed));
  }

 protected:
  std::optional<Rect> area() const override;  // a trimmed frame counts with its full size
  void draw(Painter& painter, const Look& look) override;

 private:
  void tick();
  void advance();

  std::shared_ptr<const Film> film_;
  Film::Range range_;
  int frame_ = 0, begun_ = 0;
  float rate_;
  double due_ = 0;  // frames that the time on the clock is worth
  bool playing_ = true;
  std::optional<Lease> clock_;
  Listeners<> stepped_, completed_;
};
