/*
 * Fetches the clipboard's text, through SDL or, under its x11 driver, over a connection of its
 * own. There textOfX11() asks the selection's owner for UTF-8, next() waits for events and take()
 * reads and deletes what was delivered. All waiting shares one deadline, and failure gives an
 * empty text.
 */
#include "engine/platform/Clipboard.h"

#include <SDL_clipboard.h>
#include <SDL_events.h>
#include <SDL_video.h>
#include <X11/Xlib.h>
#include <poll.h>

#include <chrono>
#include <climits>
#include <memory>

namespace {

using Clock = std::chrono::steady_clock;

// Meanwhile SDL answers, for the text may be our own.
bool next(Display* display, XEvent& event, Clock::time_point end) {
  constexpr int SHORT = 5;  // milliseconds
  while (XPending(display) == 0) {
    if (Clock::now() > end) return false;
    SDL_PumpEvents();
    pollfd line{ConnectionNumber(display), POLLIN, 0};
    // Waits only briefly, so that SDL gets its turn again soon. If this program owns the
    // selection, one long wait would keep it from answering itself until the time is up.
    poll(&line, 1, SHORT);
  }
  XNextEvent(display, &event);
  return true;
}

// Whoever sends it learns from the deletion that he may go on.
std::string take(Display* display, Window window, Atom place, Atom& type) {
  int bits = 0;
  unsigned long length = 0, rest = 0;
  unsigned char* bytes = nullptr;
  XGetWindowProperty(display, window, place, 0, INT_MAX / 4, True, AnyPropertyType, &type, &bits, &length,
                     &rest, &bytes);
  std::string taken(reinterpret_cast<const char*>(bytes), bits == 8 ? length : 0);
  if (bytes) XFree(bytes);
  return taken;
}

// A long text comes in parts, the last of which is empty. SDL takes none of them, and leaves the sender
// waiting.
std::string textOfX11() {
  constexpr std::chrono::seconds PATIENCE{1};
  const std::unique_ptr<Display, decltype(&XCloseDisplay)> line(XOpenDisplay(nullptr), XCloseDisplay);
  if (!line) return {};
  Display* display = line.get();
  const Atom place = XInternAtom(display, "TESSAR_TEXT", False);
  const Atom inParts = XInternAtom(display, "INCR", False);
  const Window window = XCreateSimpleWindow(display, DefaultRootWindow(display), 0, 0, 1, 1, 0, 0, 0);
  // Asked for before the request, or news of the first parts could be missed.
  XSelectInput(display, window, PropertyChangeMask);
  XConvertSelection(display, XInternAtom(display, "CLIPBOARD", False),
                    XInternAtom(display, "UTF8_STRING", False), place, window, CurrentTime);

  std::string text;
  bool isComing = false;
  const auto end = Clock::now() + PATIENCE;
  for (XEvent event; next(display, event, end);) {
    Atom type = None;
    if (event.type == SelectionNotify) {
      if (event.xselection.property == None) break;
      text = take(display, window, place, type);
      // Any other type is the whole text already. The announcement of parts is not in bytes of 8
      // bits, so take() gave an empty text, to which the parts are added.
      if (type != inParts) break;
      isComing = true;
    } else if (isComing && event.type == PropertyNotify && event.xproperty.state == PropertyNewValue) {
      const std::string part = take(display, window, place, type);
      if (part.empty()) break;
      text += part;
    }
  }
  // When time runs out between parts, this is what has come so far.
  return text;
}

}  // namespace

std::string clipboardText() {
  const char* driver = SDL_GetCurrentVideoDriver();
  if (driver && driver == std::string_view("x11")) return textOfX11();
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}
