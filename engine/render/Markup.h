#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Geometry.h"

// A stretch of text that looks alike.
struct TextRun {
  std::u32string text;
  float size;
  Color color;
  bool bold;

  bool looksLike(const TextRun& other) const {
    return size == other.size && color == other.color && bold == other.bold;
  }
};

// Understands <font color="#41f015" size="20">, <b>, <br> and the entities of XML. Other tags leave no
// trace, and a "<" that begins no tag is text. There is always a run, if an empty one.
std::vector<TextRun> readMarkup(std::string_view markup, float size, Color color, bool bold);

// Text for markup out of a name or typed words.
std::string escaped(std::string_view text);

// "#41f015", "0x41f015" or decimal.
std::optional<Color> readColor(std::string_view text);
