#pragma once

#include <optional>
#include <string>

#include "server/World.h"

// Fights between players, to be seen again by their number. Those of the campaign are in
// server/battle/Reports.h. Each is a file of its own, so of the thousands that lords fight among themselves
// nobody should keep any.

// Within a deed: keeps a fight for so many days after this one. Its number, which no other fight ever has.
int keepReplay(World& world, std::string report, int days);

std::optional<std::string> replay(const World& world, int number);  // nothing: it is gone
