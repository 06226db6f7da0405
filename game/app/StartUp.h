#pragma once

#include <string>

// From the program's icon to the first screen. Throws when what the program itself needs is missing.
// A login server, as host:port, takes the place of the configured one.
void startUp(const std::string& loginServer = "");
