#pragma once

#include <string>
#include <string_view>

// A name for a new role; "w" is a woman.
std::string getRandomName(std::string_view sex);
