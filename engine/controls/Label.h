#pragma once

#include <concepts>
#include <string>

#include "engine/controls/Control.h"
#include "engine/render/Text.h"

// Words on the screen. It is as large as its text until it is given a width or a height.
class Label : public Control {
 public:
  explicit Label(std::string text = {}, const TextStyle& style = {}) : text_(std::move(text)), style_(style) {
    layOutLater();
  }

  const std::string& text() const { return text_; }
  void text(std::string text);  // shown to the letter
  void text(std::integral auto number) { text(std::to_string(number)); }
  void markup(std::string markup);  // with colours, sizes and line breaks: see readMarkup()

  const TextStyle& style() const { return style_; }
  void style(const TextStyle& style) { change(style_, style); }
  void color(Color color) { change(style_.color, color); }
  void fontSize(float size) { change(style_.size, size); }
  void bold(bool bold) { change(style_.bold, bold); }
  void lineSpacing(float spacing) { change(style_.lineSpacing, spacing); }
  void outline(Color color = BLACK, float thickness = 1);

  void align(Align align) { change(box_.align, align); }
  void wrap(bool wrap = true) { change(box_.wrap, wrap); }  // at its width

  // The text as it lies: its size, its lines, the place of each character.
  const TextLayout& layout() const;

 protected:
  void layOut() override;
  void draw(Painter& painter, const Look& look) override { layout_.draw(painter, look); }

 private:
  std::string text_;
  TextStyle style_;
  TextBox box_;
  TextLayout layout_;
};
