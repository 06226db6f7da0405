/*
 * Turns characters into measures and coverage images with FreeType. One Writing for the whole
 * program, made on first use, holds the library, the stroker and the font in use. openFont() makes
 * a candidate and useFont() puts it to work; from then on advance() and drawGlyph() look each
 * character up there first and in the game's own font second. Measures are fractions of the size,
 * images are in pixels. The FreeType objects are shared without a lock, so calls must not overlap.
 */
#include "engine/render/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace {

// Bold is drawn this much wider, as a part of the size.
constexpr float BOLD = 1 / 32.f;

// FreeType counts in 64ths of a pixel.
FT_Pos fine(float pixels) { return std::lround(pixels * 64); }

}  // namespace

struct FontFile {
  // FreeType copies none of these bytes and reads them for as long as the face lives. The
  // destructor's body closes the face before the members go, and without copies the bytes stay
  // where they are.
  std::string content;  // that the face reads from
  FT_Face face = nullptr;

  FontFile() = default;
  FontFile(const FontFile&) = delete;
  FontFile& operator=(const FontFile&) = delete;
  ~FontFile() { FT_Done_Face(face); }
};

namespace {

struct Writing {
  FT_Library library = nullptr;
  FT_Stroker stroker = nullptr;
  std::shared_ptr<FontFile> font;  // null: the usual one
  FT_Face usual = nullptr;         // once it is needed

  Writing() {
    if (FT_Init_FreeType(&library) || FT_Stroker_New(library, &stroker))
      throw std::runtime_error("FreeType does not start");
  }
  ~Writing() {
    // A face has to be closed while its library lives. Left to the member's own destructor, it
    // would be closed after FT_Done_FreeType().
    font.reset();
    FT_Stroker_Done(stroker);
    FT_Done_FreeType(library);  // and the usual face
  }
};

Writing& writing() {
  static Writing writing;
  return writing;
}

FT_Face usualFace() {
  FT_Face& face = writing().usual;
  if (!face && FT_New_Face(writing().library, GAME_FONT, 0, &face))
    throw std::runtime_error("the game's font cannot be read: " GAME_FONT);
  return face;
}

FT_Face usedFace() { return writing().font ? writing().font->face : usualFace(); }

struct Letter {
  FT_Face face;
  FT_UInt index;
};

// Many a beautiful font lacks the rarer characters, which are in the names of heroes.
Letter find(char32_t character) {
  // Index 0 means that the face lacks the character. If the usual font lacks it too, that 0 is
  // passed on and the font's sign for a missing character is drawn.
  if (const FT_UInt index = FT_Get_Char_Index(usedFace(), character)) return {usedFace(), index};
  return {usualFace(), FT_Get_Char_Index(usualFace(), character)};
}

// In a file that never arrived whole, a letter can be there and have no outline.
bool canWriteChinese(FT_Face face) {
  constexpr std::u32string_view COMMON = U"09azAZ，。主公们";
  return FT_IS_SCALABLE(face) && std::ranges::all_of(COMMON, [face](char32_t each) {
           const FT_UInt index = FT_Get_Char_Index(face, each);
           return index && !FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE) && face->glyph->outline.n_points > 0;
         });
}

float part(FT_Face face, FT_Pos units) { return static_cast<float>(units) / face->units_per_EM; }

// Line breaks and the like draw nothing and take no room.
bool isControl(char32_t character) { return character < ' '; }

using Shape = std::unique_ptr<FT_GlyphRec, decltype(&FT_Done_Glyph)>;

Shape shapeOf(char32_t character, float size, bool bold) {
  const auto [face, index] = find(character);
  FT_Glyph shape = nullptr;
  // At 72 dots per inch a point is a pixel, so fine() can give the size directly; a width of 0
  // takes the height's value.
  FT_Set_Char_Size(face, 0, fine(size), 72, 72);
  if (FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {nullptr, FT_Done_Glyph};
  // At size 32 the strength is 1 pixel, or 64 units. advance() adds the same 1/32 of the size, so
  // bold letters keep their distance.
  if (bold) FT_Outline_Embolden(&face->glyph->outline, fine(size * BOLD));
  FT_Get_Glyph(face->glyph, &shape);
  return {shape, FT_Done_Glyph};
}

void surround(Shape& shape, float outline) {
  FT_Stroker stroker = writing().stroker;
  FT_Stroker_Set(stroker, fine(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph surrounded = shape.get();
  // The last false makes the stroker leave the old glyph to its owner and hand out a new one, so
  // reset() frees the one and keeps the other. On failure the letter stays without its outline.
  if (!FT_Glyph_StrokeBorder(&surrounded, stroker, false, false)) shape.reset(surrounded);
}

}  // namespace

std::shared_ptr<FontFile> openFont(std::string content) {
  auto font = std::make_shared<FontFile>();
  font->content = std::move(content);
  // Taken only once the string is in its final place: a short string holds its bytes in itself,
  // and moving it later would leave the face with a stale address.
  const auto* bytes = reinterpret_cast<const FT_Byte*>(font->content.data());
  const auto size = static_cast<FT_Long>(font->content.size());
  const bool isReadable = !FT_New_Memory_Face(writing().library, bytes, size, 0, &font->face);
  return isReadable && canWriteChinese(font->face) ? font : nullptr;
}

void useFont(std::shared_ptr<FontFile> font) { writing().font = std::move(font); }

FontMeasures fontMeasures() {
  FT_Face face = usedFace();
  // FreeType gives the descender as a negative number below the base line; the measure is a
  // positive length.
  return {part(face, face->ascender), part(face, -face->descender)};
}

float advance(char32_t character, bool bold) {
  if (isControl(character)) return 0;
  const auto [face, index] = find(character);
  FT_Fixed units = 0;
  // Unscaled, the advance comes in the font's own units: 1024 in a face of 2048 to the em gives
  // 0.5 at every size.
  FT_Get_Advance(face, index, FT_LOAD_NO_SCALE, &units);
  return part(face, units) + (bold ? BOLD : 0);
}

GlyphImage drawGlyph(char32_t character, float size, bool bold, float outline) {
  Shape shape = isControl(character) ? Shape{nullptr, FT_Done_Glyph} : shapeOf(character, size, bold);
  if (!shape) return {};
  if (outline > 0) surround(shape, outline);

  FT_Glyph drawn = shape.get();
  if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, false)) return {};
  // The bitmap is a second glyph beside the outline that shape still holds, so each needs an owner
  // to free it.
  Shape owner(drawn, FT_Done_Glyph);
  auto* glyph = reinterpret_cast<FT_BitmapGlyph>(drawn);
  const FT_Bitmap& bitmap = glyph->bitmap;
  // FreeType counts top upwards from the base line, the image downwards, hence the sign.
  GlyphImage image{.left = glyph->left,
                   .top = -glyph->top,
                   .width = static_cast<int>(bitmap.width),
                   .height = static_cast<int>(bitmap.rows)};
  for (unsigned row = 0; row < bitmap.rows; ++row) {
    // The pitch is the step from row to row and may be more than the width; the copy is packed
    // without gaps.
    const uint8_t* line = bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch;
    image.coverage.insert(image.coverage.end(), line, line + bitmap.width);
  }
  return image;
}
