#pragma once

#include <cstdint>

// The server's clock, in milliseconds since 1970. Between two messages that set it, it goes with the
// device's. 0 before the first.
int64_t serverTime();
void setServerTime(int64_t now);
