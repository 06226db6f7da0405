#pragma once

#include "engine/scene/Node.h"

// Draws what lies in it once, into one picture, and then only that picture: for many small things that
// stay as they are, and for what shall be stretched as a whole.
class Snapshot : public Node {
 public:
  void refresh();  // what lies in it has changed

 protected:
  void renderContent(Painter& painter, const Look& look) override;

 private:
  Picture picture_;
  Rect at_;
};
