#pragma once

#include <string>
#include <string_view>

// A key that nobody guesses, in hexadecimal.
std::string newKey();

// Only this is kept of a key. It tells a right one from a wrong one, and does not give it away.
std::string fingerprint(std::string_view key);

// The same for what people choose themselves: slow on purpose, and different each time.
std::string sealPassword(std::string_view password);
std::string sealOfNobody();  // no password opens it, and that takes as long as with any other
bool opens(std::string_view password, std::string_view seal);
