#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>

#include "engine/render/Geometry.h"

// A picture as a texture takes it: RGBA, one byte each, colours already multiplied by alpha.
struct Pixels {
  int width = 0, height = 0;
  std::span<uint8_t> bytes;
  std::shared_ptr<const void> memory;  // that holds them
};

// Reads PNG or JPG; nothing when the bytes are no picture. A large one takes longer than a step, so that this
// may run on any thread, unlike all that draws. A file may hold colours that are multiplied already: they can
// be brighter than their alpha, and then brighten what lies behind them.
std::optional<Pixels> decodePicture(std::string_view file, bool isMultiplied = false);

// What the head of a PNG or JPG says, for whoever must not decode just any size; nothing for other files.
std::optional<Size> sizeInHead(std::string_view file);
