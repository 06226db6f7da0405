#pragma once

// What gold does for whoever fights the world boss.
namespace BossPrice {
enum { Cheer = 20, EndPause = 20 };
}
inline constexpr int MOST_BOSS_CHEERS = 5;
inline constexpr int HARM_BY_BOSS_CHEER = 20;  // percent more, for each
