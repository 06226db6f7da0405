#pragma once

#include <string>

#include "game/ui/NumberHelp.h"

std::string nameOf(int building);

// What a building of the home city (Building::…) makes, as it is shown everywhere.
struct Yield {
  Icon icon;
  std::string picture;  // a large one, among the icons that all screens share
};
Yield yieldOf(int building);
