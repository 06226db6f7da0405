#pragma once

#include <algorithm>
#include <limits>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What somebody is writing: a text with a caret, a selection, and rules for what it takes.
class Draft {
 public:
  static constexpr size_t UNLIMITED = std::numeric_limits<size_t>::max();

  const std::u32string& text() const { return text_; }
  void text(std::u32string_view text);

  size_t caret() const { return caret_; }
  void moveTo(size_t place, bool selects);
  std::pair<size_t, size_t> selection() const { return std::minmax(caret_, anchor_); }
  std::u32string selected() const;

  bool write(std::u32string_view added);  // in place of the selection, as much as fits; whether all of it did
  void eraseBefore();                     // the selection, or one character
  void eraseAfter();

  void allow(std::string_view characters);  // single ones and ranges, such as "a-zA-Z0-9_"
  void limit(size_t characters, size_t gb2312Bytes);

 private:
  bool allows(char32_t character) const;
  std::u32string_view fitting(std::u32string_view added) const;

  std::u32string text_;
  size_t caret_ = 0, anchor_ = 0;                       // what lies between them is selected
  std::vector<std::pair<char32_t, char32_t>> allowed_;  // first and last of each range; none: everything
  size_t maxCharacters_ = UNLIMITED, maxBytes_ = UNLIMITED;
};
