#pragma once

#include <string>
#include <vector>

// All that the client believes the player to have, a line each, in order.
std::vector<std::string> belongings();
