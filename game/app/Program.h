#pragma once

#include <functional>
#include <map>
#include <string>

class Window;

// What stands on the command line, two by two: "--size", "1280x720".
using Options = std::map<std::string, std::string>;
Options optionsIn(int count, char** words);

// All that main() does in a program that is the game: it starts and, when the login panel is loaded, lets
// somebody play. --login-server HOST:PORT takes the place of the configured one, --size is the window's.
int runProgram(Options options, bool onScreen, const std::function<void(Window&)>& play);
