/*
 * Reads UTF-8 into code points, writes them back and counts what a text takes in GB2312, going
 * through each text once from front to back.
 */
#include "engine/Unicode.h"

#include <algorithm>

namespace {

constexpr char32_t BROKEN = 0xFFFD;

// How many bytes follow the first one of a character; −1 for one that starts none.
int bytesAfter(uint8_t first) {
  if (first < 0x80) return 0;
  // 0x80 to 0xBF only continue a character; 0xC0 and 0xC1 could only begin forms longer than
  // needed.
  if (first < 0xC2) return -1;
  if (first < 0xE0) return 1;
  if (first < 0xF0) return 2;
  return first < 0xF5 ? 3 : -1;
}

bool sound(char32_t character, int bytesAfterFirst) {
  constexpr char32_t SMALLEST[] = {0, 0x80, 0x800, 0x10000};
  bool halfOfPair = character >= 0xD800 && character < 0xE000;
  return character >= SMALLEST[bytesAfterFirst] && character <= 0x10FFFF && !halfOfPair;
}

}  // namespace

std::u32string characters(std::string_view utf8) {
  std::u32string read;
  read.reserve(utf8.size());
  for (size_t i = 0; i < utf8.size();) {
    auto first = static_cast<uint8_t>(utf8[i++]);
    int more = bytesAfter(first);
    if (more <= 0) {
      read += more == 0 ? first : BROKEN;
      continue;
    }
    // Keeps the first byte's own bits, to which each further byte adds six: E4 B8 AD gives 0x4,
    // 0x138, then 0x4E2D.
    char32_t character = first & (0x3F >> more);
    int seen = 0;
    // A byte that does not continue the character stays unread and begins the next one, so a cut
    // character costs no neighbour.
    for (; seen < more && i < utf8.size() && (utf8[i] & 0xC0) == 0x80; ++seen)
      character = character << 6 | (utf8[i++] & 0x3F);
    read += seen == more && sound(character, more) ? character : BROKEN;
  }
  return read;
}

std::string utf8(std::u32string_view characters) {
  std::string written;
  written.reserve(characters.size() * 3);
  auto rest = [&](char32_t character, int shift) {
    for (; shift >= 0; shift -= 6) written += static_cast<char>(0x80 | (character >> shift & 0x3F));
  };
  for (char32_t character : characters) {
    if (character < 0x80) {
      written += static_cast<char>(character);
    } else if (character < 0x800) {
      written += static_cast<char>(0xC0 | character >> 6);
      rest(character, 0);
    } else if (character < 0x10000) {
      written += static_cast<char>(0xE0 | character >> 12);
      rest(character, 6);
    } else {
      written += static_cast<char>(0xF0 | character >> 18);
      rest(character, 12);
    }
  }
  return written;
}

size_t gb2312Length(std::u32string_view characters) {
  auto ascii = std::ranges::count_if(characters, [](char32_t character) { return character < 0x80; });
  // Two for each, less one for each ASCII character: one letter and two Chinese characters make 6
  // − 1 = 5.
  return 2 * characters.size() - static_cast<size_t>(ascii);
}
