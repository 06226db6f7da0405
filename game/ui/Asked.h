#pragma once

#include <string_view>

// Whether a view names that element of its layout as one of its own.
bool isAsked(std::string_view layout, std::string_view element);
