#pragma once

#include <chrono>
#include <limits>

#include "engine/scene/Node.h"

enum class Ease { Linear, Out, InOut, OutBounce };

// Moves numbers over time, on the display clock or on another one. It is written where it is used, as one
// statement:
//   tween(panel, 300ms, Ease::Out).x(40).alpha(1).then([&] { … });
//   tween(strip, distance / speed * 1s).x(goal);
// It ends with its target. A later tween of the same property takes that property over, and a tween that
// has lost everything is over, without its `then`.
class Tween : public Owner {
 public:
  using Time = std::chrono::duration<double, std::milli>;
  static constexpr int FOREVER = std::numeric_limits<int>::max();

  // From where the target stands now.
  Tween& x(float to) { return move(&Node::x, &Node::x, to); }
  Tween& y(float to) { return move(&Node::y, &Node::y, to); }
  Tween& scaleX(float to) { return move(&Node::scaleX, &Node::scaleX, to); }
  Tween& scaleY(float to) { return move(&Node::scaleY, &Node::scaleY, to); }
  Tween& scale(float to) { return scaleX(to).scaleY(to); }
  Tween& rotation(float to) { return move(&Node::rotation, &Node::rotation, to); }
  Tween& alpha(float to) { return move(&Node::alpha, &Node::alpha, to); }
  Tween& light(float to) { return move(&Node::light, &Node::light, to); }
  // Anything else.
  Tween& number(float from, float to, std::function<void(float)> set);

  Tween& delay(Time delay);
  Tween& repeat(int runs = FOREVER);
  Tween& toAndFro();                        // every second run goes backwards
  Tween& then(std::function<void()> done);  // it may remove the target

  void stop() { end(); }  // where it stands. Keep a Ref<Tween>: it is empty when the tween is over

 private:
  friend Tween& tween(Clock& clock, Node& target, Time time, Ease ease);
  using Getter = float (Node::*)() const;
  using Setter = void (Node::*)(float);
  struct Track {
    Getter property;  // null: any number
    float from, to;
    std::function<void(float)> set;  // none: another tween has taken it over
  };

  Tween(Node& target, Time time, Ease ease) : target_(target), time_(time.count()), ease_(ease) {}
  Tween& move(Getter get, Setter set, float to);
  void giveUp(Getter property);
  void step();
  float progress() const;

  Ref<Node> target_;
  double time_, passed_ = 0;
  Ease ease_;
  int runs_ = 1;
  bool toAndFro_ = false;
  std::vector<Track> tracks_;
  std::function<void()> done_;
};

Tween& tween(Node& target, Tween::Time time, Ease ease = Ease::Linear);
Tween& tween(Clock& clock, Node& target, Tween::Time time, Ease ease = Ease::Linear);
