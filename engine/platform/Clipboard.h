#pragma once

#include <string>

std::string clipboardText();  // what was copied last, here or in another program
