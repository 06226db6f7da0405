#pragma once

#include "engine/render/Geometry.h"

// Where a seat of the battlefield lies on the screen: camp 1 is the player's, seats go from 1 to 16.
Point battlePosition(int camp, int seat);
