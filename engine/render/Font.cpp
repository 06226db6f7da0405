#include "engine/render/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <cmath>
#include <memory>
#include <stdexcept>

namespace {

// Bold is drawn this much wider, as a part of the size.
constexpr float BOLD = 1 / 32.f;

// FreeType counts in 64ths of a pixel.
FT_Pos fine(float pixels) { return std::lround(pixels * 64); }

struct Font {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  FT_Stroker stroker = nullptr;

  Font() {
    if (FT_Init_FreeType(&library) || FT_New_Face(library, GAME_FONT, 0, &face) ||
        FT_Stroker_New(library, &stroker))
      throw std::runtime_error("the game's font cannot be read: " GAME_FONT);
  }
  ~Font() {
    FT_Stroker_Done(stroker);
    FT_Done_FreeType(library);  // and its faces
  }

  float part(FT_Pos units) const { return static_cast<float>(units) / face->units_per_EM; }
};

Font& font() {
  static Font font;
  return font;
}

// Line breaks and the like draw nothing and take no room.
bool isControl(char32_t character) { return character < ' '; }

using Shape = std::unique_ptr<FT_GlyphRec, decltype(&FT_Done_Glyph)>;

Shape shapeOf(char32_t character, float size, bool bold) {
  FT_Face face = font().face;
  FT_Glyph shape = nullptr;
  FT_Set_Char_Size(face, 0, fine(size), 72, 72);
  if (FT_Load_Char(face, character, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
    return {nullptr, FT_Done_Glyph};
  if (bold) FT_Outline_Embolden(&face->glyph->outline, fine(size * BOLD));
  FT_Get_Glyph(face->glyph, &shape);
  return {shape, FT_Done_Glyph};
}

void surround(Shape& shape, float outline) {
  FT_Stroker stroker = font().stroker;
  FT_Stroker_Set(stroker, fine(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph surrounded = shape.get();
  if (!FT_Glyph_StrokeBorder(&surrounded, stroker, false, false)) shape.reset(surrounded);
}

}  // namespace

FontMeasures fontMeasures() {
  FT_Face face = font().face;
  return {font().part(face->ascender), font().part(-face->descender)};
}

float advance(char32_t character, bool bold) {
  if (isControl(character)) return 0;
  FT_Face face = font().face;
  FT_Fixed units = 0;
  FT_Get_Advance(face, FT_Get_Char_Index(face, character), FT_LOAD_NO_SCALE, &units);
  return font().part(units) + (bold ? BOLD : 0);
}

GlyphImage drawGlyph(char32_t character, float size, bool bold, float outline) {
  Shape shape = isControl(character) ? Shape{nullptr, FT_Done_Glyph} : shapeOf(character, size, bold);
  if (!shape) return {};
  if (outline > 0) surround(shape, outline);

  FT_Glyph drawn = shape.get();
  if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, false)) return {};
  Shape owner(drawn, FT_Done_Glyph);
  auto* glyph = reinterpret_cast<FT_BitmapGlyph>(drawn);
  const FT_Bitmap& bitmap = glyph->bitmap;
  GlyphImage image{.left = glyph->left,
                   .top = -glyph->top,
                   .width = static_cast<int>(bitmap.width),
                   .height = static_cast<int>(bitmap.rows)};
  for (unsigned row = 0; row < bitmap.rows; ++row) {
    const uint8_t* line = bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch;
    image.coverage.insert(image.coverage.end(), line, line + bitmap.width);
  }
  return image;
}
