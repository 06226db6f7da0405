#pragma once

#include <functional>

#include "engine/Owner.h"

// The server is told where a thing lies, not which one it is. So as long as one is on its way to another
// place, nothing is done with any: the player carries none off, and what he taps waits.
bool isOneOnItsWay();
void onceAllLie(const Owner& owner, std::function<void()> deed);  // it finds each thing where it lies by then
