#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

// JSON as the server writes it into its texts: a number can come as a text, and anything can be missing.
using Json = nlohmann::json;

Json readJson(std::string_view text);  // null for an empty text, and with a line in the trace for no JSON
std::string textIn(const Json& object, std::string_view key);
int64_t numberIn(const Json& object, std::string_view key);  // 0 for what is no number
