#include "game/core/Json.h"

#include <cstdlib>

#include "engine/platform/Log.h"

Json readJson(std::string_view text) {
  if (text.empty()) return {};
  Json json = Json::parse(text, nullptr, false);
  if (!json.is_discarded()) return json;
  trace("unreadable JSON: " + std::string(text));
  return {};
}

std::string textIn(const Json& object, std::string_view key) {
  const auto value = object.find(key);
  if (value == object.end() || value->is_null()) return "";
  return value->is_string() ? value->get<std::string>() : value->dump();
}

int64_t numberIn(const Json& object, std::string_view key) {
  return std::strtoll(textIn(object, key).c_str(), nullptr, 10);
}
