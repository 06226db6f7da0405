#pragma once

#include <map>
#include <string>

#include "tools/paint/Drawings.h"
#include "tools/paint/Pack.h"

using Packs = std::map<std::string, Pack>;  // by the path of their files, without extension

// The parts of the screens, one line of parts.tsv each. A line without a template is a drawing of its own,
// <pack>/<part>.svg. Buttons get their four looks from one drawing.
void addParts(Packs& packs, const Drawings& drawings, const std::filesystem::path& table);
