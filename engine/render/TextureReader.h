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
// reads and decodes it, and each call brings some more strips of it to the graphics side.
class TextureReader {
 public:
  struct Source {
    std::function<std::string()> file;  // its bytes, asked for on that thread
    size_t size = 0;                    // about as many
    float scale = 1;
    bool isMultiplied = false;
    std::vector<int> cuts = {};  // before which rows it is cut best, from the top
  };
  explicit TextureReader(Source source);

  bool workUntil(std::chrono::steady_clock::time_point enough);  // true when it is over
  std::shared_ptr<const TextureStrips> strips() const {
    return strips_;
  }  // then; null when the file is no picture

 private:
  void addStrip();

  float scale_;
  std::vector<int> cuts_;
  std::future<std::optional<Pixels>> decoding_;
  std::optional<Pixels> pixels_;
  std::shared_ptr<TextureStrips> strips_;
  int next_ = 0;         // the row that the next strip begins with
  bool goesOn_ = false;  // in it, for there was no good place to cut
};
