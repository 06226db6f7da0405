#pragma once

#include <string_view>
#include <vector>

// "a,b," has the parts "a", "b" and ""; an empty text has none.
std::vector<std::string_view> split(std::string_view text, char at);
