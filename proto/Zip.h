#pragma once

#include <string>
#include <string_view>

std::string zip(std::string_view text);  // gzip

// Throws at what is no gzip, and at more than any battle's report can be: a small frame could fill the
// memory.
std::string unzip(std::string_view bytes);
