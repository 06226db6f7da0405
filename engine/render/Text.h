#pragma once

#include <string_view>
#include <vector>

#include "engine/render/Markup.h"

class Painter;
struct Look;

enum class Align { Left, Center, Right };

struct TextStyle {
  float size = 14;
  Color color = WHITE;
  bool bold = false;
  float lineSpacing = 0;  // more room between lines
  float outline = 0;      // thickness; 0 is none
  Color outlineColor = BLACK;
  bool operator==(const TextStyle&) const = default;
};

// The room that text is laid out in.
struct TextBox {
  float width = 0;  // 0: as wide as the text
  Align align = Align::Left;
  bool wrap = false;    // at the width; one that holds a single character makes the text stand upright
  bool markup = false;  // see readMarkup()
  bool operator==(const TextBox&) const = default;
};

// Text laid out once and drawn often. It measures alike on every screen, and before there is one.
class TextLayout {
 public:
  TextLayout() : TextLayout({}, {}) {}
  TextLayout(std::string_view text, const TextStyle& style, const TextBox& box = {});

  Size size() const { return size_; }  // of the text itself, whatever its box
  int lines() const { return static_cast<int>(lines_.size()); }

  // Characters are counted without their markup; a line break is one.
  int length() const { return static_cast<int>(glyphs_.size()) - 1; }
  Rect character(int index) const;                  // at the end: the caret's place, without width
  std::vector<Rect> areas(int from, int to) const;  // of a stretch of characters, one for each line
  int caretAt(Point point) const;                   // the gap between two characters that is nearest

  void draw(Painter& painter, const Look& look) const;

 private:
  struct Glyph {
    char32_t character;
    size_t run;
    float advance;
    float x = 0;
  };
  struct Run {
    float size;
    Color color;
    bool bold;
  };
  struct Line {
    size_t begin, end;  // of its glyphs
    float top = 0, baseline = 0, width = 0, height = 0;
  };

  void read(const std::vector<TextRun>& runs);
  size_t endOfLine(size_t begin, float room) const;
  void addLine(size_t begin, size_t end);
  void align(const TextBox& box);
  void drawGlyphs(Painter& painter, const Look& look, float outline) const;

  std::vector<Glyph> glyphs_;  // the last one stands for the end
  std::vector<Run> runs_;
  std::vector<Line> lines_;
  Size size_;
  float lineSpacing_ = 0, outline_ = 0;
  Color outlineColor_ = BLACK;
};
