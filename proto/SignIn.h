#pragma once

#include <array>

// Each player signs in for thirty days, which begin when he first does. More is won on the way.
inline constexpr int SIGN_PERIOD = 30;
inline constexpr std::array SIGN_TIERS = {5, 10, 20, 30};  // signed days
inline constexpr int MISSED_DAY_COSTS = 10;                // gold, to make up for it
