#pragma once

// What both sides know of talismans and their gems

inline constexpr int TALISMAN_SLOT = 3;  // of the hero who wears one

inline constexpr int FULL_GEM_LEVEL = 10;

// How things are taken apart: without gold a fifth of the fragments of trained gems is lost.
namespace GemWay {
enum { Plain = 0, ForGold = 1 };
}
constexpr int withoutGold(int fragments) { return static_cast<int>(fragments * 4LL / 5); }

// In gold
namespace GemPrice {
inline constexpr int TakeApart = 10, Remove = 10;
}
