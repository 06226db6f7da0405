/*
 * Formats and parses the texts, numbers and times that the game shows. The clock formats share
 * twoDigits, and unknown formats fall back on msToNormativeString.
 */
#include "game/core/Format.h"

#include "engine/Unicode.h"

#include <array>
#include <charconv>

#include "engine/platform/Time.h"
#include "game/core/Language.h"

namespace {

std::string twoDigits(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}  // namespace

// Works on whole characters and not bytes, since two of the spaces take several bytes in UTF-8.
std::string trim(std::string_view text) {
  const std::u32string all = characters(text);
  constexpr std::u32string_view SPACE = U" \t\r\n\f\u00A0\u3000";  // the last is what Chinese keyboards write
  const size_t first = all.find_first_not_of(SPACE);
  if (first == all.npos) return "";
  return utf8(all.substr(first, all.find_last_not_of(SPACE) - first + 1));
}

// Changes the text in place and only at the first match, so a repeated placeholder needs a call
// for each occurrence.
bool replaceFirst(std::string& text, std::string_view what, std::string_view by) {
  const size_t place = text.find(what);
  if (place == std::string::npos) return false;
  text.replace(place, what.size(), by);
  return true;
}

// With digits 6, "99999" stays as it is, and 129999 loses its last four digits and becomes "12"
// with the unit. The cut needs more than four characters to leave a number, so digits should be at
// least 5.
std::string getAb(int64_t number, size_t digits) {
  const std::string text = std::to_string(number);
  return text.size() < digits ? text : text.substr(0, text.size() - 4) + lang("gameWan");
}

// 25509000 ms are 25509 seconds: 7 hours, 5 minutes and 9 seconds. Parts of a second are dropped.
std::string msToNormativeString(int64_t ms) {
  int64_t seconds = ms / 1000;
  return twoDigits(seconds / 3600) + ":" + twoDigits(seconds / 60 % 60) + ":" + twoDigits(seconds % 60);
}

std::string getTimeStrFromSecond(int64_t seconds, std::string_view format) {
  const std::string rest = twoDigits(seconds % 60);
  // Minutes aren't wrapped at 60 here: 3725 seconds give "62:05".
  if (format == "mm:ss") return twoDigits(seconds / 60) + ":" + rest;
  if (format == "h时m分ss秒")
    return twoDigits(seconds / 3600) + "时" + twoDigits(seconds / 60 % 60) + "分" + rest + "秒";
  return msToNormativeString(seconds * 1000);
}

int64_t getTimerFromStr(std::string_view text) {
  std::array<int, 5> parts{};
  size_t count = 0;
  // Each round reads one number, and the step to the next skips the slash. "2013/10/21/8" ends
  // after four parts with the minute still 0; a trailing slash fails, because no number follows
  // it.
  for (const char *at = text.data(), *end = at + text.size(); count < parts.size(); ++at) {
    auto [rest, error] = std::from_chars(at, end, parts[count]);
    if (error != std::errc()) return -1;
    ++count;
    at = rest;
    if (at == end) break;
    if (*at != '/') return -1;
  }
  constexpr size_t UP_TO_THE_HOUR = 4;
  if (count < UP_TO_THE_HOUR) return -1;
  return sinceEpoch(
      {.year = parts[0], .month = parts[1], .day = parts[2], .hour = parts[3], .minute = parts[4]});
}
