#pragma once

#include "tools/paint/Parts.h"

// Everyone who stands on a battlefield or a map: one pack for each facing, "DRZhaoYun", with the frames
// "DR_GJ_ONE0000" and so on, and their portraits. The tables in the folder say what there is of each.
void addFigures(Packs& packs, const Drawings& drawings, const Cast& cast,
                const std::filesystem::path& folder);
