#pragma once

#include <string_view>
#include <vector>

#include "game/ui/InReach.h"

class Tour;

// What a player's finger reaches now, and the way home by taps alone. Nothing here opens a module or writes a
// model: whoever gets stuck with it has found a place where a player is stuck too.

Node* inReach(std::string_view element);  // the topmost of that name
std::vector<Node*> allInReach();          // whatever looks as if it answers a tap, the topmost first

// What leads out of whatever lies on top: cancel, close, confirm what has no other button, connect again.
Node* wayOut();

// In the city, or on the map as long as there is none, with nothing over it.
bool isHome();
Node* wayHome();          // the next tap on the way there
void goHome(Tour& tour);  // throws when a patient player would have given up
