#pragma once

#include <map>
#include <string>

#include "tools/paint/Cast.h"
#include "tools/paint/Drawings.h"
#include "tools/paint/Pack.h"

using Packs = std::map<std::string, Pack>;  // by the path of their files, without extension

// Where a table puts a part: a name that ends with / is a folder, in which each picture is a file of its own.
Pack& packFor(Packs& packs, const std::string& name, const std::string& part);

// The parts of the screens and the icons, one line each in the tables of a folder. A line without a template
// is a drawing of its own, <pack>/<part>.svg. Buttons get their four looks from one drawing.
void addParts(Packs& packs, const Drawings& drawings, const Cast& cast, const std::filesystem::path& folder);
