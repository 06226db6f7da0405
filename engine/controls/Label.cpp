/*
 * Keeps a text and its style, and builds the TextLayout from them when the label is laid out.
 * layout() settles first, so pending changes are in what it returns.
 */
#include "engine/controls/Label.h"

void Label::text(std::string text) {
  change(box_.markup, false);
  change(text_, text);
}

void Label::markup(std::string markup) {
  change(box_.markup, true);
  change(text_, markup);
}

void Label::outline(Color color, float thickness) {
  change(style_.outlineColor, color);
  change(style_.outline, thickness);
}

const TextLayout& Label::layout() const {
  settle();
  return layout_;
}

void Label::layOut() {
  // Not size_, which may still hold what an earlier text needed.
  box_.width = given_.width;
  layout_ = TextLayout(text_, style_, box_);
  need(layout_.size());
}
