/*
 * Edits a text by its caret and anchor, which are equal when nothing is selected. Typing and
 * erasing both end in write(), which cuts out the selection, drops what is not allowed, inserts
 * what fits and puts both behind it. text() heeds the limits but not the allowed characters.
 */
#include "engine/controls/Draft.h"

#include "engine/Unicode.h"

void Draft::text(std::u32string_view text) {
  // Emptied first, because fitting() counts what text_ holds as room already used.
  text_.clear();
  text_ = fitting(text);
  caret_ = anchor_ = text_.size();
}

void Draft::moveTo(size_t place, bool selects) {
  caret_ = std::min(place, text_.size());
  if (!selects) anchor_ = caret_;
}

std::u32string Draft::selected() const {
  auto [from, to] = selection();
  return text_.substr(from, to - from);
}

bool Draft::write(std::u32string_view added) {
  auto [from, to] = selection();
  text_.erase(from, to - from);
  std::u32string allowed(added);
  std::erase_if(allowed, [this](char32_t character) { return !allows(character); });
  std::u32string_view written = fitting(allowed);
  text_.insert(from, written);
  caret_ = anchor_ = from + written.size();
  // Also false when characters were dropped: "a1b" where only letters are allowed writes "ab".
  return written.size() == added.size();
}

void Draft::eraseBefore() {
  // Selects one character for write() to remove; at the very beginning there is none.
  if (caret_ == anchor_ && caret_ > 0) --anchor_;
  write({});
}

void Draft::eraseAfter() {
  if (caret_ == anchor_ && caret_ < text_.size()) ++anchor_;
  write({});
}

void Draft::allow(std::string_view characters) {
  allowed_.clear();
  std::u32string set = ::characters(characters);
  for (size_t i = 0; i < set.size(); ++i) {
    // A dash makes a range only between two characters; at either end of the set it stands for
    // itself.
    bool range = i + 2 < set.size() && set[i + 1] == '-';
    allowed_.emplace_back(set[i], set[range ? i + 2 : i]);
    if (range) i += 2;
  }
}

bool Draft::allows(char32_t character) const {
  return allowed_.empty() || std::ranges::any_of(allowed_, [=](const auto& range) {
           return character >= range.first && character <= range.second;
         });
}

void Draft::limit(size_t characters, size_t gb2312Bytes) {
  maxCharacters_ = characters;
  maxBytes_ = gb2312Bytes;
}

// The longest beginning for which there is room beside what is written.
std::u32string_view Draft::fitting(std::u32string_view added) const {
  size_t length = text_.size(), bytes = gb2312Length(text_), taken = 0;
  while (taken < added.size()) {
    ++length;
    bytes += gb2312Length(added.substr(taken, 1));
    if (length > maxCharacters_ || bytes > maxBytes_) break;
    ++taken;
  }
  return added.substr(0, taken);
}
