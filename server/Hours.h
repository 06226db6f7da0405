#pragma once

#include <array>
#include <chrono>
#include <cstdint>
#include <span>

// The hours of each day at which something begins for everybody. Times are the server's clock in ms.
//   const int64_t comes = Hours::nextOf(Hours::BOSS, wallClock());
namespace Hours {

using namespace std::chrono_literals;
using Hour = std::chrono::minutes;  // since midnight

constexpr std::array<Hour, 1> MIDNIGHT = {0h};
constexpr std::array<Hour, 1> LEAGUE_BATTLE = {20h};
constexpr std::array<Hour, 1> LEAGUE_SIGN_UP = {21h}, LEAGUE_SIGN_UP_END = {19h + 30min};  // for the next one
constexpr std::array<Hour, 2> BOSS = {12h + 30min, 19h};
constexpr std::array<Hour, 3> TOURNAMENT = {10h + 30min, 15h, 21h};  // which also ends the sign-up
constexpr std::array<Hour, 3> TOURNAMENT_SIGN_UP = {0h, 11h, 15h + 30min};
constexpr std::array<Hour, 2> ESCORTS = {10h, 17h}, ESCORTS_END = {14h, 23h};

int64_t nextOf(std::span<const Hour> hours, int64_t after);  // today or tomorrow
int64_t lastOf(std::span<const Hour> hours, int64_t until);  // then, today or yesterday

}  // namespace Hours
