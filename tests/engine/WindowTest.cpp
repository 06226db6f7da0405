#include <SDL.h>

#include "engine/controls/Button.h"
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

// Else whatever lies beneath a panel, and reaches farther, would take it.
TEST_F(Drawn, aFingerOnTheLastPixelStaysOnTheStage) {
  int taps = 0;
  Button& button = stage.root().add<Button>();
  button.size(800, 450);
  button.onTap([&taps] { ++taps; });
  for (const SDL_EventType type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
    SDL_Event touch{};
    touch.type = type;
    touch.tfinger.x = touch.tfinger.y = 1;
    SDL_PushEvent(&touch);
  }
  stage.after(200ms, [] { device().leave(); });
  window.run();
  useDevice(nullptr);
  EXPECT_EQ(taps, 1);
}

// The button is lifted over another program, which hears of it alone.
TEST_F(Drawn, letsGoOfWhatTheMouseHoldsWhenAnotherWindowHasTheFocus) {
  std::vector<Phase> heard;
  stage.onTouch([&heard](const Touch& touch) {
    if (touch.phase != Phase::Stationary) heard.push_back(touch.phase);
  });
  SDL_Event press{}, leave{}, comeBack{};
  press.type = SDL_MOUSEBUTTONDOWN;
  press.button.button = SDL_BUTTON_LEFT;
  leave.type = SDL_WINDOWEVENT;
  leave.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
  comeBack.type = SDL_MOUSEMOTION;
  comeBack.motion.state = SDL_BUTTON_LMASK;
  for (SDL_Event* event : {&press, &leave, &comeBack}) SDL_PushEvent(event);
  stage.after(200ms, [] { device().leave(); });
  window.run();
  useDevice(nullptr);
  EXPECT_EQ(heard, (std::vector{Phase::Began, Phase::Cancelled}));
}
