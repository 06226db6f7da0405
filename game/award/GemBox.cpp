/*
 * Starts the opening effect and its sound together on construction.
 */
#include "game/award/GemBox.h"

#include "game/core/Sounds.h"
#include "game/ui/Effects.h"

GemBox::GemBox() : mov_openBox(addEffect(*this, "UIResOpenBoxMover")) {
  mov_openBox.name("mov_openBox");
  playSound("kaibaoxiang", 1);
}
