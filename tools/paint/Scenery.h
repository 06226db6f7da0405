#pragma once

#include "tools/paint/Parts.h"

// Maps, battlefields and backdrops, a line of scenes.tsv each: the land, a river, what stands on it and the
// light. Through the maps of the campaigns runs a road past all their points, which the game's tables name.
void addScenes(Packs& packs, const Drawings& drawings, const std::filesystem::path& table,
               const std::filesystem::path& gameTables);
