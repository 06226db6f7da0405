#pragma once

#include "engine/scene/Node.h"
#include "game/core/Model.h"

// Marks on the buttons of the main screen and its helper that tell what waits behind each: a number, an arrow
// where something can be raised, a sign for what is new. Every button below that node that a rule names
// carries its own from here on; see refreshBadge().
void carryBadges(Node& buttons);

void addArrow(Node& button, Point middle);  // the same mark on another button

// A function has come into the helper, and the player has not been there since.
struct HelperNews : Model {
  bool isThere = false;
};
