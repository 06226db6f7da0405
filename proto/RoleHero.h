#pragma once

// The player's own figure among the heroes
inline constexpr int ROLE_HERO = 900;
