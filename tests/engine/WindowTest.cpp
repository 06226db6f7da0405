#include "engine/platform/Device.h"
#include "tests/engine/OnStage.h"

// In real time, and long enough that the window takes several steps at once.
TEST_F(Drawn, losesNoStepWhileNothingMoves) {
  const auto began = std::chrono::steady_clock::now();
  stage.after(1500ms, [] { device().leave(); });
  window.run();
  useDevice(nullptr);  // one that was not left
  const auto passed = std::chrono::steady_clock::now() - began;
  EXPECT_GE(passed, 1450ms);
  EXPECT_LT(passed, 3s);
}
