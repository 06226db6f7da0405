#pragma once

#include <string>

// What to do for a magic weapon that somebody keeps on the maps of the challenges. Empty: nobody does.
std::string howToWin(int magicWeapon);
