/*
 * Shows an ever longer beginning of the text, counted in characters rather than bytes so that none
 * is cut apart.
 */
#include "game/ui/TextTypewriter.h"

#include "engine/Unicode.h"

TextTypewriter::TextTypewriter(Label& label, std::string_view text, milliseconds interval)
    : label_(label), text_(characters(text)) {
  show(0);
  // An empty text is complete already.
  if (!ifShowAll()) stage().clock().every(typing_, interval, [this] { show(shown_ + 1); });
}

void TextTypewriter::show(size_t characters) {
  shown_ = characters;
  label_.text(utf8(std::u32string_view(text_).substr(0, shown_)));
  if (ifShowAll()) typing_.end();
}
