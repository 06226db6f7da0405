#include "engine/platform/InputMethod.h"

#include <SDL_events.h>
#include <SDL_keyboard.h>
#include <SDL_syswm.h>
#include <X11/Xutil.h>

void hearOfEachKey() { SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE); }

bool isKeptLetter(const SDL_SysWMEvent& told) {
  if (told.msg->subsystem != SDL_SYSWM_X11) return false;
  XEvent event = told.msg->msg.x11.event;
  if (event.type != KeyPress && event.type != KeyRelease) return false;

  const KeySym key = XLookupKeysym(&event.xkey, 0);
  if (event.type == KeyRelease) {
    if (key == XK_Shift_L || key == XK_Shift_R)
      SDL_SetModState(static_cast<SDL_Keymod>(SDL_GetModState() & ~KMOD_SHIFT));
    return false;
  }
  const bool isShortcut = event.xkey.state & (ControlMask | Mod1Mask | Mod4Mask);  // as what turns it off
  if (isShortcut || key <= ' ' || key > '~') return false;
  SDL_Event next;  // what the window hears of a key comes right behind
  const int count = SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT);
  return count != 1 || (next.type != SDL_KEYDOWN && next.type != SDL_TEXTINPUT);
}
