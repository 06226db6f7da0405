#pragma once

#include "engine/scene/Node.h"

// Blurs what lies in it while it moves to the side.
class MotionFilterCon : public Node {
 public:
  bool isMotionBlurEnable = false;

 protected:
  void renderContent(Painter& painter, const Look& look) override {
    constexpr float REACH = 2, FAINT = 0.35f;
    if (isMotionBlurEnable && x() != drawnAt_) {
      Look ghost = look;
      ghost.alpha *= FAINT;
      for (float side : {-REACH, REACH}) Node::renderContent(painter, ghost.moved(Matrix::shift({side, 0})));
      redraw();  // once more without, when it stands still
    }
    drawnAt_ = x();
    Node::renderContent(painter, look);
  }

 private:
  float drawnAt_ = 0;
};
