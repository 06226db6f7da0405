#pragma once

#include <functional>

#include "game/award/ItemShowVo.h"

// Something new of which the player is told by itself.
struct SpecialAward {
  enum class Kind { General, Skill, Formation, NewLocation, Fabao };  // Fabao: a magic weapon
  Kind kind;
  ItemShowVo item = {};             // its picture, name and description; a seat of the line-up needs none
  std::function<void()> look = {};  // where the panel's button leads
};

// At once, or half a second after the battle; of several, one after the other.
void announce(SpecialAward award);

// Heroes, formations and seats.
void announceWhatIsNew();

// The way to the line-up, from wherever the player hears of it. The tutorial points at what is new there.
void goToLineUp();
void seatSomebody();
