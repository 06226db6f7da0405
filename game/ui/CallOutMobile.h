#pragma once

#include "engine/controls/Button.h"
#include "engine/scene/Tween.h"

// A board that folds up to a strip, with whatever is written on it: a swipe down folds it, a swipe up unfolds
// it.
class CallOutMobile : public Node {
 public:
  // Takes the board, at its full height, from where it lies and stands in its place.
  CallOutMobile(Node& board, float minVisibleHeight);

  void list(Node& list);        // on the board; it gets as high as there is room
  void btnSp(Button& toggles);  // turns around when the board folds

  bool swapEnabled = true;  // it can also be dragged
  void unfold(bool unfolds);

  float rato() const { return rato_; }  // 0 folded, 1 open
  void rato(float rato);

 private:
  void letGo(const Touch& touch);

  Node& board_;
  Ref<Node> list_, button_;
  float minVisibleHeight_, maxVisibleHeight_, rato_ = 1;
  bool open_ = true;
  Ref<Tween> slide_;
};
