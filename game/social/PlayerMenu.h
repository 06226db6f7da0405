#pragma once

#include <cstdint>
#include <string>

#include "engine/render/Geometry.h"

class Owner;

// What the player can do with another one, whose name he has tapped there. His own name opens nothing.
void showPlayerMenu(const Owner& owner, int64_t player, const std::string& name, Point onStage);
