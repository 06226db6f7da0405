/*
 * Accepts a wished name of one to six characters, at most 8 by gb2312Length, made of ASCII
 * letters, digits, underscores or characters from U+4E00 to U+9FA5.
 */
#include "server/player/Names.h"

#include <algorithm>
#include <cctype>

#include "engine/Unicode.h"

namespace {

bool isAllowed(char32_t character) {
  bool ascii = character < 0x80 && (std::isalnum(static_cast<int>(character)) || character == '_');
  return ascii || (character >= 0x4E00 && character <= 0x9FA5);
}

}  // namespace

bool isName(const std::string& name) {
  std::u32string letters = characters(name);
  return !letters.empty() && letters.size() <= 6 && gb2312Length(letters) <= 8 &&
         std::ranges::all_of(letters, isAllowed);
}
