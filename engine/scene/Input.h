#pragma once

#include <string>

#include "engine/render/Geometry.h"

class Node;

enum class Phase {
  Began,
  Moved,
  Stationary,  // once a step while a finger rests
  Ended,
  Cancelled,  // somebody took the touch over (Stage::takeOver); nothing more comes of it
  Hover,      // a mouse without a pressed button
  Left,       // the mouse went off the node
  Rolled      // the mouse's wheel turned over it
};

// One finger, or the mouse, as a node hears of it. A touch stays with the node where it began.
struct Touch {
  int finger = 0;
  Phase phase = Phase::Began;
  Point at, before, began;         // on the stage
  double time = 0, beganTime = 0;  // in milliseconds of the display clock
  float rolled = 0;                // notches of the wheel, down is positive
  Node* target = nullptr;          // the innermost node where it began
  Node* current = nullptr;         // whoever hears of it now

  Point in(const Node& space) const;

  // The parents of `current` do not hear of this phase. The end is a cancelled touch for them.
  void stop() { stopped = true; }
  bool stopped = false;
};

enum class Key {
  Other,
  Enter,
  Escape,
  Back,
  Backspace,
  Delete,
  Tab,
  Space,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  A,
  C,
  V,
  X,
  Z,
  F1,
  F2,
  F3
};

struct KeyPress {
  Key key = Key::Other;
  bool down = true;
  bool repeated = false;
  bool control = false, shift = false;
};

// Whoever wants typed text has the stage's focus. All of it is called on the node that has it.
class Typist {
 public:
  virtual ~Typist() = default;
  virtual void typed(const std::string& text) = 0;
  virtual void composing(const std::string& text,
                         int caret) = 0;  // the input method's unfinished text; "" ends it
  virtual void composes() = 0;            // it is at work, or has just written, whatever it shows here
  virtual void pressed(const KeyPress& key) = 0;
  virtual void focused(bool now) = 0;
  virtual Rect caretOnStage() const = 0;  // the input method opens its candidates beside it
};
