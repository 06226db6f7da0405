/*
 * Opens an SDL window with an OpenGL ES 3 context and runs the program's loop in it. Each round
 * empties SDL's event queue into the stage, takes the steps due by the clock, follows the keyboard
 * focus, and then draws or sleeps until a step or input is due. Mouse and finger positions reach
 * the stage in its logical units, while painting counts in pixels. The window is made before the
 * context and the context before the painter; they go in the opposite order.
 */
#include "engine/Window.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "engine/platform/Cursor.h"
#include "engine/platform/Device.h"
#include "engine/platform/InputMethod.h"
#include "engine/platform/Sound.h"
#include "engine/scene/Mouse.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TapGuard.h"

namespace {

constexpr int WIDTH = 1600, HEIGHT = 900;

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

Key keyOf(SDL_Keycode code) {
  static const std::map<SDL_Keycode, Key> keys = {
      {SDLK_RETURN, Key::Enter},  {SDLK_KP_ENTER, Key::Enter},
      {SDLK_ESCAPE, Key::Back},   {SDLK_AC_BACK, Key::Back},
      {SDLK_TAB, Key::Tab},       {SDLK_BACKSPACE, Key::Backspace},
      {SDLK_DELETE, Key::Delete}, {SDLK_SPACE, Key::Space},
      {SDLK_LEFT, Key::Left},     {SDLK_RIGHT, Key::Right},
      {SDLK_UP, Key::Up},         {SDLK_DOWN, Key::Down},
      {SDLK_HOME, Key::Home},     {SDLK_END, Key::End},
      {SDLK_a, Key::A},           {SDLK_c, Key::C},
      {SDLK_v, Key::V},           {SDLK_x, Key::X},
      {SDLK_z, Key::Z},           {SDLK_F1, Key::F1},
      {SDLK_F2, Key::F2},         {SDLK_F3, Key::F3}};
  auto known = keys.find(code);
  return known == keys.end() ? Key::Other : known->second;
}

// The whole window in the middle of the screen, with its title bar and beside the desktop's panels.
SDL_Rect placeOnScreen() {
  constexpr int TITLE_BAR = 48;  // the highest; nobody knows his own before the window is there
  SDL_Rect room{0, 0, WIDTH, HEIGHT + TITLE_BAR};
  SDL_GetDisplayUsableBounds(0, &room);
  // The width is bounded by the constant, by the room and by what the room's height allows in this
  // shape. Room of 1366 × 728 gives the least of 1600, 1366 and 680 × 1600 / 900 = 1208, so 1208 ×
  // 679, placed 79 from the left.
  const int width = std::min({WIDTH, room.w, (room.h - TITLE_BAR) * WIDTH / HEIGHT});
  const int height = width * HEIGHT / WIDTH;
  return {room.x + (room.w - width) / 2, room.y + (room.h - height - TITLE_BAR) / 2, width, height};
}

// How many steps are due. Those missed in a long gap are dropped.
class Pacer {
 public:
  int due() {
    uint64_t now = SDL_GetPerformanceCounter();
    double gap =
        static_cast<double>(now - before_) * 1000 / static_cast<double>(SDL_GetPerformanceFrequency());
    before_ = now;
    // A gap of 1500 ms counts as a single step, while one of 900 ms is still caught up in full.
    if (gap > 1000) gap = STEP_MS;
    waiting_ += gap;
    int steps = static_cast<int>(waiting_ / STEP_MS);
    // The part of a step left over stays for the next call, so that rounding does not slow the
    // pace.
    waiting_ -= steps * STEP_MS;
    return steps;
  }
  // One more than the rounded-down rest: with 4.3 ms to go it says 5, as waking after 4 would find
  // no step due.
  int until(int step) const { return static_cast<int>(step * STEP_MS - waiting_) + 1; }  // in milliseconds

 private:
  uint64_t before_ = SDL_GetPerformanceCounter();
  // Begins with one whole step waiting, so the first call of due() gives at least one.
  double waiting_ = STEP_MS;
};

}  // namespace

struct Window::System {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  int width = 0, height = 0;  // in pixels
  bool shown = false;
  const Node* typing = nullptr;
  TapGuard taps;

  // Also runs when Window's constructor throws half way, so either may still be null. The context
  // goes before the window it draws to.
  ~System() {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
  }

  void measure() {
    SDL_GL_GetDrawableSize(window, &width, &height);
    stage().screen(width, height);
  }

  // A window counts in points, a stage in logical units.
  Point place(int x, int y) const {
    int points = 1;
    SDL_GetWindowSize(window, &points, nullptr);
    // One scale serves both directions: a stage 1600 wide in a window of 800 points gives 2, so a
    // click at (100, 50) lands on (200, 100).
    float scale = stage().width() / static_cast<float>(points);
    return {static_cast<float>(x) * scale, static_cast<float>(y) * scale};
  }

  void followFocus() {
    if (stage().focusedNode() != typing) {
      typing = stage().focusedNode();
      SDL_StopTextInput();  // the input method forgets what it composed: it stands in the field that was left
      if (typing) SDL_StartTextInput();
      hearOfEachKey(typing != nullptr);
    }
    if (!typing) return;
    Rect caret = stage().typist()->caretOnStage();
    int points = 1;
    SDL_GetWindowSize(window, &points, nullptr);
    float scale = static_cast<float>(points) / stage().width();
    // A thin caret could be cut down to no width: 1 unit at a scale of 0.5 would give 0, so it is
    // kept at 1 point.
    SDL_Rect area{static_cast<int>(caret.x * scale), static_cast<int>(caret.y * scale),
                  std::max(1, static_cast<int>(caret.width * scale)), static_cast<int>(caret.height * scale)};
    SDL_SetTextInputRect(&area);
  }
};

Window::Window(const WindowOptions& options) : system_(std::make_unique<System>()) {
  system_->shown = options.shown;
  if (!options.shown) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  // Left on, these two would let SDL report one tap twice, as finger and as mouse, and handOver
  // would pass on both.
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("no screen");
  // Where there is none, the system takes this for one.
  if (options.shown && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    throw std::runtime_error("there is no screen");
  // Drivers do not like to come and go: the first window brings them, and they stay.
  static const bool driversStay = SDL_GL_LoadLibrary(nullptr) == 0;
  if (!driversStay) fail("no OpenGL ES");
  // These are requests for the window and context made below; set after those, they would come too
  // late.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  uint32_t flags = SDL_WINDOW_OPENGL |
                   (options.shown ? SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE : SDL_WINDOW_HIDDEN);
  SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height};
  if (!options.width || !options.height)
    place = options.shown ? placeOnScreen() : SDL_Rect{0, 0, WIDTH, HEIGHT};
  system_->window = SDL_CreateWindow(options.title.c_str(), place.x, place.y, place.w, place.h, flags);
  if (!system_->window) fail("no window");
  system_->context = SDL_GL_CreateContext(system_->window);
  if (!system_->context) fail("no OpenGL ES 3");
  SDL_GL_SetSwapInterval(1);
  // SDL may start with text input on. As typing is null at first, followFocus would see no change
  // and leave it so.
  SDL_StopTextInput();
  system_->measure();
  painter_ = std::make_unique<Painter>();
}

// The painter goes first, while its context still exists; system_ then takes context and window
// with it.
Window::~Window() { painter_.reset(); }

void Window::run() {
  // Where nothing has changed for half a second, the program wakes for every third step and takes all three
  // at once: a timer or a message may come that much later. The player's input wakes it.
  constexpr int STILL = 30, TOGETHER = 3;
  Pacer pacer;
  // Quiet rounds 1 to 29 wait for one step each, from the 30th on for three. A picture or an event
  // starts the count anew.
  int still = 0;  // how often it has looked and nothing had changed
  while (!device().leaving()) {
    handOver();
    for (int steps = pacer.due(); steps > 0 && !device().leaving(); --steps) stage().step();
    system_->followFocus();
    showCursor(stage().cursorNow());
    if (!stage().inBackground() && takeRedraw()) {
      draw();
      still = 0;
    } else if (SDL_WaitEventTimeout(nullptr, pacer.until(++still < STILL ? 1 : TOGETHER))) {
      // Given null, SDL leaves the event in its queue, where the next handOver finds it.
      still = 0;
    }
  }
}

void Window::draw() {
  stage().paint(*painter_, system_->width, system_->height);
  SDL_GL_SwapWindow(system_->window);
  system_->taps.drawn();
  if (!system_->shown) glFinish();  // no screen to wait for: the driver would pile up pictures without end
}

Screenshot Window::screenshot() {
  // Painted anew but not swapped, so the pixels are read from the back buffer and the screen keeps
  // its picture.
  stage().paint(*painter_, system_->width, system_->height);
  Screenshot shot{system_->width, system_->height, {}};
  size_t row = static_cast<size_t>(shot.width) * 4;
  std::vector<uint8_t> upwards(row * static_cast<size_t>(shot.height));
  glReadPixels(0, 0, shot.width, shot.height, GL_RGBA, GL_UNSIGNED_BYTE, upwards.data());
  shot.pixels.reserve(upwards.size());
  // OpenGL hands out the lowest row first, so rows are copied from the end: of three, the third,
  // the second, the first.
  for (size_t from = upwards.size(); from > 0; from -= row)
    shot.pixels.insert(shot.pixels.end(), upwards.begin() + static_cast<std::ptrdiff_t>(from - row),
                       upwards.begin() + static_cast<std::ptrdiff_t>(from));
  return shot;
}

void Window::handOver() {
  Stage& stage = ::stage();
  const auto composes = [&] {
    if (Typist* typist = stage.typist()) typist->composes();
  };
  bool isKey = false;  // what the event before told of
  for (SDL_Event event; SDL_PollEvent(&event);) {
    // True only if the event directly before was a key going down; any other event in between
    // clears it.
    const bool isOnKey = std::exchange(isKey, event.type == SDL_KEYDOWN);
    switch (event.type) {
      case SDL_QUIT:
        device().leave();
        break;
      case SDL_APP_DIDENTERBACKGROUND:
      case SDL_APP_DIDENTERFOREGROUND:
        stage.background(event.type == SDL_APP_DIDENTERBACKGROUND);
        muteAll(stage.inBackground());
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED ||
            event.window.event == SDL_WINDOWEVENT_RESTORED) {
          stage.background(event.window.event == SDL_WINDOWEVENT_MINIMIZED);
          muteAll(stage.inBackground());
        }
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) system_->measure();
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) system_->taps.letGo();
        redraw();
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
          system_->taps.touch(MOUSE, event.type == SDL_MOUSEBUTTONDOWN ? Phase::Began : Phase::Ended,
                              system_->place(event.button.x, event.button.y));
        break;
      case SDL_MOUSEMOTION:
        system_->taps.touch(MOUSE, event.motion.state & SDL_BUTTON_LMASK ? Phase::Moved : Phase::Hover,
                            system_->place(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEWHEEL:
        stage.roll(-event.wheel.preciseY, system_->place(event.wheel.mouseX, event.wheel.mouseY));
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: {
        Phase phase = event.type == SDL_FINGERDOWN ? Phase::Began
                      : event.type == SDL_FINGERUP ? Phase::Ended
                                                   : Phase::Moved;
        // 1 is the last pixel, not the first beyond the stage, where no panel would catch it.
        const auto place = [](float share, float size) {
          return std::min(share * size, std::nextafter(size, 0.f));
        };
        // Fingers come as shares of the window, not in points: 0.5 on a stage 1600 wide is 800,
        // and 1 gives the largest float below 1600.
        const Point at{place(event.tfinger.x, stage.width()), place(event.tfinger.y, stage.height())};
        system_->taps.touch(static_cast<int>(event.tfinger.fingerId), phase, at);
        break;
      }
      case SDL_KEYDOWN:
      case SDL_KEYUP: {
        auto modifiers = event.key.keysym.mod;
        stage.key({.key = keyOf(event.key.keysym.sym),
                   .down = event.type == SDL_KEYDOWN,
                   .repeated = event.key.repeat != 0,
                   .control = (modifiers & KMOD_CTRL) != 0,
                   .shift = (modifiers & KMOD_SHIFT) != 0});
        break;
      }
      case SDL_TEXTINPUT:
        if (Typist* typist = stage.typist()) typist->typed(event.text.text);
        // Nobody but an input method writes without a key, unless it is a single sign, of two dead ones.
        if (!isOnKey && std::string_view(event.text.text).size() > 1) composes();
        break;
      case SDL_SYSWMEVENT:
        if (isKeptLetter(event.syswm)) composes();
        break;
      case SDL_TEXTEDITING:
        if (Typist* typist = stage.typist()) typist->composing(event.edit.text, event.edit.start);
        break;
      case SDL_TEXTEDITING_EXT:  // the same, when it is long
        if (Typist* typist = stage.typist()) typist->composing(event.editExt.text, event.editExt.start);
        // SDL leaves the long text to its receiver, so it is freed here, after the typist has had
        // it or when there is none.
        SDL_free(event.editExt.text);
        break;
    }
  }
}

uint32_t Screenshot::color(int x, int y) const {
  // The caller keeps x and y inside the picture; nothing checks them. In a picture 1600 wide, (2,
  // 1) starts at byte (1600 + 2) × 4 = 6408.
  const uint8_t* pixel =
      pixels.data() + (static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)) * 4;
  return static_cast<uint32_t>(pixel[0]) << 16 | static_cast<uint32_t>(pixel[1]) << 8 | pixel[2];
}

bool Screenshot::write(const std::filesystem::path& png) const {
  // The surface only borrows the pixels: saving reads them, and freeing the surface leaves them to
  // the vector. If no surface could be made, the result is false, and SDL_FreeSurface accepts the
  // null.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.data()), width,
                                                            height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
  bool written = surface && IMG_SavePNG(surface, png.c_str()) == 0;
  SDL_FreeSurface(surface);
  return written;
}
