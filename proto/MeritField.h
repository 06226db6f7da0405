#pragma once

// The five places of the merit field, in the order of SkyGodResMsg: how much higher than its own level their
// guards are. The last one is their leader's.
inline constexpr int MERIT_PLACES[] = {-3, -1, 1, 3, 5};
