#pragma once

#include <string>
#include <vector>

#include "engine/scene/Node.h"

// What a player reads on a screen, which buttons he can use there and which pictures it shows of things and
// people: a line each, in order. Times are left out, since they pass.
std::vector<std::string> appearance(const Node& view);
