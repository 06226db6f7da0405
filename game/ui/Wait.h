#pragma once

#include <functional>
#include <optional>

// The small loading view comes when an answer keeps the player waiting for a second, and goes with the last
// one. It stops nobody from doing something else. Asked is for how many milliseconds the longest one lasts.
void showWaiting(std::function<std::optional<double>()> longestWait);
