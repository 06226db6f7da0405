#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Geometry.h"

class Painter;
struct Look;

enum class Align { Left, Center, Right };

struct TextStyle {
  float size = 18;
  Color color = WHITE;
  bool bold = false;
  Align align = Align::Left;
  float lineSpacing = 0;  // more room between lines
  float outline = 0;      // thickness; 0 is none
  Color outlineColor = BLACK;
  bool operator==(const TextStyle&) const = default;
};

// Text laid out once and drawn often: lines, wrapping, markup. It measures alike before and after it is
// shown.
//
// Markup: <font color="#41f015" size="20">, <b>, <br>, and the entities of XML. Colours also as 0x41f015 and
// in decimal. A lone "<" is text, and unknown tags do no harm.
class TextLayout {
 public:
  static constexpr float UNLIMITED = 0;

  TextLayout() = default;
  TextLayout(std::string_view text, const TextStyle& style, float width = UNLIMITED, bool markup = false);

  Size size() const { return size_; }
  float lineHeight() const;
  int lines() const;

  // Characters are counted in UTF-16 units, as the game's data does.
  int length() const;
  Rect character(int index) const;  // at the end: the caret's place, without width
  int characterAt(Point point) const;

  // A width that text is aligned in and may be wider than it.
  void draw(Painter& painter, const Look& look, float alignedWidth = 0) const;

 private:
  Size size_;
};

// The game's font; called once at start.
void useFont(std::string_view file);

// Text for markup out of a name or typed words.
std::string escaped(std::string_view text);
