#pragma once

#include <functional>

#include "engine/Owner.h"

// Lets the player choose how a trained gem, or a talisman that holds one, is taken apart: plainly, or for
// gold and with nothing lost. `chosen` hears of the way, GemWay::…, when he has agreed to the price. Both
// boxes go when their owner, the screen, ends:
//   chooseExchangeStyle(*this, gem, [gem](int way) { ask(TakeApart{gem, way}); });
void chooseExchangeStyle(const Owner& owner, int signalId, std::function<void(int way)> chosen);
