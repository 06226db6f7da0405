#pragma once

#include "tools/paint/Parts.h"

// Everyone who stands on a battlefield or a map: one pack for each facing, "DRZhaoYun", with the frames
// "DR_GJ_ONE0000" and so on. The tables in the folder say who there is, how they move and which way they
// look.
void addFigures(Packs& packs, const Drawings& drawings, const std::filesystem::path& folder);
