#pragma once

// How far a scroller has gone along one axis, from 0 to an end, and how it goes on by itself: a throw slows
// down, and what was pulled over an edge comes back.
class Glide {
 public:
  float at() const { return at_; }
  float aim() const;  // where a throw would come to rest
  void put(float at);
  void pull(float by, float end);              // by a finger
  void push(float speed) { speed_ += speed; }  // by a wheel, in units a step

  // Once a step: while a finger holds it, and while nobody does. The second says whether it still moves.
  void hold();
  bool go(float end);

 private:
  float at_ = 0, speed_ = 0, pulled_ = 0;
};
