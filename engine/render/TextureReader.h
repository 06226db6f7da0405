#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/render/Pixels.h"
#include "engine/render/Texture.h"

// Makes textures of a file little by little, for a large one takes longer than a step: a thread of its own
// reads and decodes it, and each call brings some more rows to the graphics side. To make room for many rows
// takes its time as well, so a picture that may be cut is cut.
class TextureReader {
 public:
  struct Source {
    std::function<std::string()> file;  // its bytes, asked for on that thread
    size_t size = 0;                    // about as many
    float scale = 1;
    bool isMultiplied = false;
    std::vector<int> cuts = {};  // before which rows, from the top
  };
  explicit TextureReader(Source source);

  bool workUntil(std::chrono::steady_clock::time_point enough);  // true when it is over
  std::shared_ptr<const TextureStrips> strips() const {
    return strips_;
  }  // then; null when the file is no picture

 private:
  void beginStrip();

  float scale_;
  std::vector<int> cuts_;
  std::future<std::optional<Pixels>> decoding_;
  std::optional<Pixels> pixels_;
  std::shared_ptr<TextureStrips> strips_;
  int rows_ = 0;  // that are there
  int end_ = 0;   // of the last strip
};
