#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/Owner.h"

// Named countdowns in ticks of 100 ms. They go on in the background, and each ends with its owner.

// Does nothing while one of that name still counts.
void startCountdown(const Owner& owner, const std::string& name, int ticks, std::function<void()> over,
                    std::function<void()> eachTick = {});
void dropCountdown(std::string_view name);
bool countsDown(std::string_view name);

// Raised once a second from the login on. Every clock on the screen follows it.
struct TimeUpdate {};
void startSecondTick();
