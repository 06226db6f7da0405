#pragma once

#include <string>

bool isName(const std::string& name);  // that a player or a league may choose
