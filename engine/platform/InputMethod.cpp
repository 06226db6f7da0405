#include "engine/platform/InputMethod.h"

#include <SDL_events.h>
#include <SDL_keyboard.h>
#include <SDL_syswm.h>
#include <X11/Xutil.h>

namespace {

// What the window hears of a key comes right behind.
bool isHeard(SDL_EventType asKey) {
  SDL_Event next;
  const int count = SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT);
  return count == 1 && (next.type == asKey || next.type == SDL_TEXTINPUT);
}

}  // namespace

void hearOfEachKey(bool hears) { SDL_EventState(SDL_SYSWMEVENT, hears ? SDL_ENABLE : SDL_IGNORE); }

bool isKeptLetter(const SDL_SysWMEvent& told) {
  if (told.msg->subsystem != SDL_SYSWM_X11) return false;
  XEvent event = told.msg->msg.x11.event;
  if (event.type != KeyPress && event.type != KeyRelease) return false;
  const KeySym key = XLookupKeysym(&event.xkey, 0);
  if (event.type == KeyRelease) {
    // It would count as held from now on. So let go of all, unless he does hold Ctrl or Shift.
    const bool isHeld = event.xkey.state & (ControlMask | ShiftMask) && !IsModifierKey(key);
    if (!isHeld && !isHeard(SDL_KEYUP)) SDL_ResetKeyboard();
    return false;
  }
  const bool isShortcut = event.xkey.state & (ControlMask | Mod1Mask | Mod4Mask);  // as what turns it off
  return !isShortcut && key > ' ' && key <= '~' && !isHeard(SDL_KEYDOWN);
}
