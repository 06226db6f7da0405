#pragma once

#include <filesystem>

// Whether a file is empty or breaks off, as somebody leaves it who was stopped while he copied it. Known of
// pictures, tables, XML and JSON; any other that has a beginning passes for whole.
bool isTorn(const std::filesystem::path& file);
