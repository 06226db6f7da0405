#pragma once

#include <string>

// From the program's icon to the first screen. Throws when what the program itself needs is missing.
// A login server, as host:port, takes the place of the configured one.
void startUp(const std::string& loginServer = "");

// When the key of this device opens nothing any more: back to the login, as a new player, with a word on why.
void returnToLogin();
