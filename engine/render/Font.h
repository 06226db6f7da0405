#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The game writes in one font: WenQuanYi Micro Hei, unless another is used before anything is written.
struct FontFile;
std::shared_ptr<FontFile> openFont(std::string content);  // null: it can't be read, or has no Chinese
void useFont(std::shared_ptr<FontFile> font);

// Fractions of the font's size, so they are the same on every screen.
struct FontMeasures {
  float ascent, descent;  // above and below the base line
};
FontMeasures fontMeasures();
float advance(char32_t character, bool bold);  // to the next character

// How much of each pixel a character covers.
struct GlyphImage {
  int left = 0, top = 0;  // of the image, seen from the pen on the base line
  int width = 0, height = 0;
  std::vector<uint8_t> coverage;
};

// Sizes in pixels. With an outline the image is the character and what surrounds it, as one body.
GlyphImage drawGlyph(char32_t character, float size, bool bold, float outline);
