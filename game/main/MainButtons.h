#pragma once

#include "engine/scene/Sequence.h"
#include "game/main/MainIconButtonInfo.h"

// Whether the player has the function behind a button. Buttons that no table names are for everybody.
bool isButtonOpen(std::string_view btn);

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
