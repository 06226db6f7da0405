#pragma once

#include <string>

#include "server/Player.h"

// What others need of a player to meet his army, in the words of server/players/: those who stand in his
// line-up and all that makes them strong.
std::string portraitOf(const Player& player);
