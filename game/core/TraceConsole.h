#pragma once

#include <deque>
#include <string>

// The last hundred lines of the trace, for the overlay that shows them on the device.
void keepTrace();
const std::deque<std::string>& traceLines();
void clearTrace();
