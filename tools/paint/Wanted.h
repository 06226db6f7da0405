#pragma once

#include <string>
#include <vector>

#include "tools/paint/Parts.h"

// What the layouts and the tables of the game want to show and nobody painted, one line each.
std::vector<std::string> unpainted(const Packs& packs, const std::filesystem::path& assets);
