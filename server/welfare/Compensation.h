#pragma once

#include "server/World.h"

// Whoever has a role when the server comes back after a hard end finds a gift that makes up for it.
void beginService(World& world);
void endService(World& world);  // in good order
