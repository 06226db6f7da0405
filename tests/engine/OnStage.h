#pragma once

#include <gtest/gtest.h>

#include "engine/Window.h"
#include "engine/scene/Image.h"
#include "engine/scene/Stage.h"

// A stage of its own for each test, driven by hand.
class OnStage : public testing::Test {
 protected:
  Stage stage;

  void press(Point at) { stage.touch(0, Phase::Began, at); }
  void move(Point to) { stage.touch(0, Phase::Moved, to); }
  void lift(Point at) { stage.touch(0, Phase::Ended, at); }
  void tap(Point at) {
    press(at);
    stage.step();
    lift(at);
    stage.step();
  }
};

// The same with a window that draws, one pixel to a logical unit.
class Drawn : public OnStage {
 protected:
  Window window{{.title = "test", .width = 800, .height = 450, .shown = false}};
};
