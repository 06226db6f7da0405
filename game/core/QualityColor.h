#pragma once

#include <cstdint>

// The colours of the qualities 1 to 6, and of 100, what cannot be had.
inline uint32_t getHeroColor(int quality) {
  switch (quality) {
    case 1:
      return 0xFFFFFF;
    case 2:
      return 0x41F015;
    case 3:
      return 0x3C6DF0;
    case 4:
      return 0xD73AED;
    case 5:
      return 0xFF9900;
    case 6:
      return 0xD01307;
  }
  return 0;
}

// What is written in these colours gets an edge that it stands out from, whatever lies behind.
inline uint32_t edgeColor(uint32_t color) {
  const uint32_t red = color >> 16 & 0xFF, green = color >> 8 & 0xFF, blue = color & 0xFF;
  constexpr uint32_t MIDDLE = 130000;  // of 255000
  return red * 299 + green * 587 + blue * 114 < MIDDLE ? 0xFFF3D8 : 0x1C0E07;
}

inline uint32_t getItemColor(int quality) {
  if (quality == 5) return 0xFF9710;
  if (quality == 100) return 0x666666;
  return quality >= 1 && quality <= 6 ? getHeroColor(quality) : 0xFFFFFF;
}
