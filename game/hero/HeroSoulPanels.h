#pragma once

#include "engine/scene/Node.h"

// The soul screen's side panels. Each is a pop-up that its close button removes.
Node& openExchange();    // blue souls for purple ones
Node& openBatchTrain();  // full purple trainings, many at once
