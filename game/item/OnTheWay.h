#pragma once

#include <functional>

// The server is told where a thing lies, not which one it is. So as long as one is on its way to another
// place, nothing is done with any: the player carries none off, and what he taps waits, also when he has
// closed the screen.
bool isOneOnItsWay();
void onceAllLie(const std::function<void()>& deed);  // it finds each thing where it lies by then
