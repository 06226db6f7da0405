#pragma once

#include "tools/paint/Parts.h"

// Clips of effects, states and other moving pictures. effects.tsv has a line for each layer of a clip: a
// drawing, the move it makes and how many of it there are; moves.tsv beside it has the moves.
void addEffects(Packs& packs, const Drawings& drawings, const std::filesystem::path& folder);
