#pragma once

#include <vector>

#include "server/Player.h"

// The people of a new world: players like all others whom nobody plays. So many of them, spread evenly over
// their levels, or all. They have no numbers yet. What they have they got while the game was built, by
// playing: tools/lords.
// Throws what derives from std::exception when the build has left nobody.
std::vector<Player> lords(int most);
