#pragma once

#include <string>

// What to do for a magic weapon that a keeper on the maps of the challenges gives, or a membership. Empty: it
// is won in another way.
std::string howToWin(int magicWeapon);
