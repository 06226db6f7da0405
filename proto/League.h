#pragma once

#include <cstdint>

// Who waters a league's tree for gold, among its members' numbers.
inline constexpr int64_t IMMORTAL = 0;
