#pragma once

#include "game/escort/DeliveryRoad.h"

// What lies over the road: the title, what the player owns, what he may still do today, and the start.
void addDeliveryBars(Node& scene, DeliveryRoad& road);
