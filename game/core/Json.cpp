/*
 * Reads JSON without throwing on malformed text, and fetches single values from it leniently.
 * readJson turns quoted numbers into numbers while parsing, and textIn writes them out again, so
 * callers get the same text for 42 and "42".
 */
#include "game/core/Json.h"

#include <cstdlib>

#include "engine/platform/Log.h"

namespace {

// Only a text that the number gives back to the letter: nobody's name changes.
bool takeNumbers(int, Json::parse_event_t event, Json& value) {
  if (event != Json::parse_event_t::value || !value.is_string()) return true;
  // "42" becomes a number. "1.50" would be written back as 1.5 and so stays a text, and "007"
  // isn't JSON at all.
  Json number = Json::parse(value.get_ref<const std::string&>(), nullptr, false);
  if (number.is_number() && number.dump() == value) value = std::move(number);
  return true;
}

}  // namespace

Json readJson(std::string_view text) {
  if (text.empty()) return {};
  Json json = Json::parse(text, takeNumbers, false);
  if (!json.is_discarded()) return json;
  trace("unreadable JSON: " + std::string(text));
  return {};
}

std::string textIn(const Json& object, std::string_view key) {
  // For a value that is no object, such as the null of a failed readJson, find gives end() and the
  // text is empty.
  const auto value = object.find(key);
  if (value == object.end() || value->is_null()) return "";
  return value->is_string() ? value->get<std::string>() : value->dump();
}

int64_t numberIn(const Json& object, std::string_view key) {
  // strtoll reads as far as the digits go, so "12.7" gives 12.
  return std::strtoll(textIn(object, key).c_str(), nullptr, 10);
}
