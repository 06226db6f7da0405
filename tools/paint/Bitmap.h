#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

struct Box {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Box&) const = default;
};

// Pixels as cairo paints them: one word each, alpha in the highest byte, colours multiplied by alpha.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;

  Bitmap() = default;
  Bitmap(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}

  const uint32_t* row(int y) const { return &pixels[std::size_t(y) * width]; }
  uint32_t* row(int y) { return &pixels[std::size_t(y) * width]; }

  Box inked() const;      // the smallest box around everything that can be seen
  bool isOpaque() const;  // everywhere
  Bitmap cut(Box box) const;
  void put(const Bitmap& picture, int x, int y);
  void shine(const Bitmap& light);  // adds its colours: they end up above their alpha
};

// By the file's extension: .png keeps what is transparent, .jpg has no alpha. Throws when the disk refuses.
// Files have colours as they are; those with light keep them multiplied by alpha, as they are here.
void save(const Bitmap& picture, const std::filesystem::path& file, bool isMultiplied = false);
