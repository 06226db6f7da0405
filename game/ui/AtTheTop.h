#pragma once

#include "engine/controls/Button.h"

// What has reached its highest level has nothing more to sell: its button is grey, but still says why.
inline void restAtTheTop(Button& button, bool isThere) {
  button.selectedLook(ButtonLook::Disabled);
  button.selected(isThere);
}
