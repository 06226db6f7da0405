#pragma once

// The treasury: ten houses, and nine cards in each. One of them is the way out.
inline constexpr int TREASURY_HOUSES = 10, TREASURY_CARDS = 9;
inline constexpr int CARDS_FOR_COINS = 5;       // of a deal; the others cost gold
inline constexpr int FREE_TREASURY_STARTS = 2;  // a day
