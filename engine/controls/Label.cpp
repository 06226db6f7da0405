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
  layout_ = TextLayout(text_, style_, box_);
  size_ = {box_.width > 0 ? box_.width : layout_.size().width, height_ > 0 ? height_ : layout_.size().height};
}
