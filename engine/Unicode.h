#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8 everywhere; whoever counts or cuts characters looks at them one by one.
std::u32string characters(std::string_view utf8);  // broken bytes become U+FFFD
std::string utf8(std::u32string_view characters);

// Bytes in GB2312, in which the server counts names: one for ASCII, two for all else.
size_t gb2312Length(std::u32string_view characters);
