#pragma once

#include <optional>

#include "tools/march/SilentClient.h"

// The next fight on today's ladder, and whether he has won it. Nothing: it is passed, or he has no energy.
std::optional<bool> climb(SilentClient& client);
