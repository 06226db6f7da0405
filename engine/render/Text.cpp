/*
 * Breaks text into lines once, then tells where its characters are and draws them. The constructor
 * reads runs into one list of glyphs, cuts that list into lines and shifts them to their
 * alignment; each step builds on the one before. Glyphs, runs and lines refer to each other by
 * index. Only drawing needs a painter, for its scale and glyph pictures.
 */
#include "engine/render/Text.h"

#include <limits>

#include "engine/Unicode.h"
#include "engine/render/Font.h"
#include "engine/render/Glyphs.h"
#include "engine/render/Painter.h"

namespace {

// A box as wide as its text was measured holds it in one line, whatever was lost in between.
constexpr float ROUNDING = 0.05f;

// Closes the list of glyphs without taking room, so that empty text still has a line and the caret
// a place after the last character.
constexpr char32_t END = 0;

bool isOneOf(char32_t character, std::u32string_view set) { return set.find(character) != set.npos; }

// Chinese may break anywhere, but not before what closes a phrase nor after what opens one.
// All other words break at spaces.
bool mayBreak(char32_t before, char32_t after) {
  constexpr std::u32string_view CLOSING = U",.;:!?%)]}>，。、；：！？％）］｝》〉」』】〕”’…—～·";
  constexpr std::u32string_view OPENING = U"([{<（［｛《〈「『【〔“‘";
  constexpr char32_t FIRST_CHINESE = 0x2E80;
  if (after == ' ' || isOneOf(after, CLOSING) || isOneOf(before, OPENING)) return false;
  return before == ' ' || before >= FIRST_CHINESE || after >= FIRST_CHINESE;
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style, const TextBox& box)
    : lineSpacing_(style.lineSpacing), outline_(style.outline), outlineColor_(style.outlineColor) {
  read(box.markup ? readMarkup(text, style.size, style.color, style.bold)
                  : std::vector<TextRun>{{characters(text), style.size, style.color, style.bold}});

  float room = box.wrap && box.width > 0 ? box.width + ROUNDING : std::numeric_limits<float>::infinity();
  // A line holds at least one glyph, so this ends even when the box is narrower than a character.
  for (size_t begin = 0; begin < glyphs_.size(); begin = lines_.back().end)
    addLine(begin, endOfLine(begin, room));
  align(box);
}

void TextLayout::read(const std::vector<TextRun>& runs) {
  for (const TextRun& run : runs) {
    for (char32_t character : run.text)
      glyphs_.push_back({character, runs_.size(), advance(character, run.bold) * run.size});
    runs_.push_back({run.size, run.color, run.bold});
  }
  // The end shares the run of the last character, which gives an empty line after a final break
  // its height.
  glyphs_.push_back({END, glyphs_.empty() ? 0 : glyphs_.back().run, 0});
}

// With 10 for each character and a room of 35, "ab cd" reaches 40 at "c" and ends after the space,
// the last place to break. A word too long for the room is cut before the character that no longer
// fits.
size_t TextLayout::endOfLine(size_t begin, float room) const {
  size_t lastBreak = begin;
  float x = 0;
  for (size_t i = begin; i < glyphs_.size(); ++i) {
    char32_t character = glyphs_[i].character;
    if (character == '\n') return i + 1;
    if (i > begin && mayBreak(glyphs_[i - 1].character, character)) lastBreak = i;
    x += glyphs_[i].advance;
    bool mayHangOver = character == ' ' || character == END;
    if (x > room && !mayHangOver && i > begin) return lastBreak > begin ? lastBreak : i;
  }
  return glyphs_.size();
}

void TextLayout::addLine(size_t begin, size_t end) {
  Line line{begin, end};
  float size = 0;
  for (size_t i = begin; i < end; ++i) {
    Glyph& glyph = glyphs_[i];
    glyph.x = line.width;
    line.width += glyph.advance;
    size = std::max(size, runs_[glyph.run].size);
  }
  // The space at a break would otherwise push centred and right-aligned lines to the left.
  bool brokeAtSpace = end < glyphs_.size() && glyphs_[end - 1].character == ' ';
  if (brokeAtSpace) line.width -= glyphs_[end - 1].advance;

  FontMeasures font = fontMeasures();
  line.top = lines_.empty() ? 0 : size_.height + lineSpacing_;
  line.baseline = line.top + font.ascent * size;
  line.height = (font.ascent + font.descent) * size;
  lines_.push_back(line);
  size_ = {std::max(size_.width, line.width), line.top + line.height};
}

void TextLayout::align(const TextBox& box) {
  if (box.align == Align::Left) return;
  // Without a width the widest line is the room. In a room of 100, a line of 60 moves by 20 to the
  // centre or by 40 to the right.
  float room = box.width > 0 ? box.width : size_.width;
  for (const Line& line : lines_) {
    float shift = (room - line.width) * (box.align == Align::Center ? 0.5f : 1);
    for (size_t i = line.begin; i < line.end; ++i) glyphs_[i].x += shift;
  }
}

Rect TextLayout::character(int index) const {
  auto i = static_cast<size_t>(std::clamp(index, 0, length()));
  // The line is the last one that begins at or before the character. The first begins at 0, so
  // there is one to step back to.
  const Line& line = *std::prev(std::ranges::upper_bound(lines_, i, {}, &Line::begin));
  return {glyphs_[i].x, line.top, glyphs_[i].advance, line.height};
}

std::vector<Rect> TextLayout::areas(int from, int to) const {
  std::vector<Rect> areas;
  for (int i = from; i < to; ++i) {
    Rect next = character(i);
    if (areas.empty() || areas.back().y != next.y) areas.push_back(next);
    areas.back() = areas.back().united(next);
  }
  return areas;
}

int TextLayout::caretAt(Point point) const {
  auto isAbove = [&](const Line& line) { return line.top + line.height <= point.y; };
  // The last line is left out of the search, so a point below the text falls into it.
  const Line& line = *std::find_if_not(lines_.begin(), std::prev(lines_.end()), isAbove);
  // Passing a character's middle moves on: with widths of 10, x = 6 gives 1. It stops at the
  // line's last glyph, so that the caret stays before a line break.
  size_t i = line.begin;
  while (i + 1 < line.end && glyphs_[i].x + glyphs_[i].advance / 2 <= point.x) ++i;
  return static_cast<int>(i);
}

void TextLayout::draw(Painter& painter, const Look& look) const {
  if (outline_ > 0) drawGlyphs(painter, look, outline_);  // first, so that none lies on its neighbour
  drawGlyphs(painter, look, 0);
}

void TextLayout::drawGlyphs(Painter& painter, const Look& look, float outline) const {
  float scale = painter.pixelScale();
  const Matrix& place = look.place;
  bool upright = place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1;
  for (const Line& line : lines_) {
    for (size_t i = line.begin; i < line.end; ++i) {
      const Glyph& glyph = glyphs_[i];
      const Run& run = runs_[glyph.run];
      Look own = look.moved(Matrix::shift({glyph.x, line.baseline}));
      if (upright) {  // on whole pixels, where it was drawn for
        // At 2 pixels to a unit, 10.3 becomes 21 / 2 = 10.5.
        own.place.tx = std::round(own.place.tx * scale) / scale;
        own.place.ty = std::round(own.place.ty * scale) / scale;
      }
      own.tint = mix(look.tint, outline > 0 ? outlineColor_ : run.color);
      painter.picture(own, painter.glyphs().find(glyph.character, run.size, run.bold, outline, scale));
    }
  }
}
