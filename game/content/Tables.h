#pragma once

#include <string>

// Reads every table of the game. Says what is missing or wrong, a line for each fault; empty: all is well.
std::string checkTables();
