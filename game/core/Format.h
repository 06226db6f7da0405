#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// How the game writes texts, numbers and times.

std::string trim(std::string_view text);
bool replaceFirst(std::string& text, std::string_view what, std::string_view by);  // false: it is not there

// From so many digits on in units of ten thousand, not rounded: "99999", "10万".
std::string getAb(int64_t number, size_t digits);

std::string msToNormativeString(int64_t ms);  // "07:05:09", the hours not wrapped at 24
// "hh:mm:ss", "mm:ss" or "h时m分ss秒"
std::string getTimeStrFromSecond(int64_t seconds, std::string_view format = "hh:mm:ss");

// "2013/10/21/8/30" in the device's time zone, in milliseconds; a missing minute is 0. −1 for what is no
// time.
int64_t getTimerFromStr(std::string_view text);
