/*
 * Writes bytes as spaced pairs of hex digits and reads them back, so that tests can show wire data
 * legibly.
 */
#pragma once

#include <cstdio>
#include <sstream>
#include <string>
#include <string_view>

// "08 02" for two bytes, and back.
inline std::string hex(std::string_view bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    char two[4];
    std::snprintf(two, sizeof two, "%02X", byte);
    text += (text.empty() ? "" : " ") + std::string(two);
  }
  return text;
}

inline std::string bytes(const std::string& hex) {
  std::istringstream words(hex);
  std::string result;
  // Stops at the first word that is no hex number, and an empty text gives no bytes.
  for (int byte; words >> std::hex >> byte;) result += static_cast<char>(byte);
  return result;
}
