#pragma once

#include "engine/controls/Button.h"
#include "engine/scene/Sequence.h"
#include "game/main/MainIconButtonInfo.h"

// The module behind a button of the main screen or its helper panel. "": the button does something itself.
std::string_view roomBehind(std::string_view btn);

void leadToRoom(Button& button);  // when it is tapped

// Whether the player has the function. Buttons that no table names are for everybody.
bool isButtonOpen(std::string_view btn);
bool isRoomOpen(std::string_view room);  // the same of a module, for ways that lead there from elsewhere

// A function of the main screen has just opened to the player. The bar where its button belongs takes it, and
// tells when the player has seen it, in any case once.
struct OpenFunctionIcon {
  const MainIconButtonInfo& button;
  bool& isTaken;
};
struct OpenFunctionIconOver {
  int id;
};

// Until that is over. Where no bar takes it, it opens without a word.
Wait<> announced(const MainIconButtonInfo& button);
