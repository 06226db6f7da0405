#pragma once

#include "engine/controls/Scroller.h"

// Something in its content, at once. It goes no further than it takes.
void scrollToSee(Scroller& scroller, const Node& item);
