#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

// JSON as the server writes it into its texts: anything can be missing, and a number can come as a text.
using Json = nlohmann::json;

// Null for an empty text, and with a line in the trace for no JSON. A number in quotation marks is one.
Json readJson(std::string_view text);
std::string textIn(const Json& object, std::string_view key);
int64_t numberIn(const Json& object, std::string_view key);  // 0 for what is no number
