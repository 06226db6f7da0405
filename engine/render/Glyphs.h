#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "engine/render/Texture.h"

// The characters drawn so far, in one texture at the screen's own resolution.
class Glyphs {
 public:
  // The character as seen from the pen on the base line. Sizes are logical.
  const Picture& find(char32_t character, float size, bool bold, float outline, float pixelScale);

 private:
  Picture draw(char32_t character, float size, bool bold, float outline);
  void startPage(float pixelScale);

  std::unordered_map<uint64_t, Picture> drawn_;
  std::shared_ptr<Texture> page_;
  int x_ = 0, y_ = 0, rowHeight_ = 0;  // where the next one goes: rows from the left, downwards
};
