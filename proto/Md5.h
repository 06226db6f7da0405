#pragma once

#include <string>
#include <string_view>

// The digest that signatures are made of, in hexadecimal.
std::string md5(std::string_view text);
