#pragma once

inline constexpr int MOUSE = -1;  // the finger that it counts as; see Touch
