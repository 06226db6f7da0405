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

inline uint32_t getItemColor(int quality) {
  if (quality == 5) return 0xFF9710;
  if (quality == 100) return 0x666666;
  return quality >= 1 && quality <= 6 ? getHeroColor(quality) : 0xFFFFFF;
}
