#pragma once

// The back key asks before the game ends, unless the channel has a dialogue of its own. Once more, and the
// question goes.
void watchBackKey();

// Ends the game. Whoever hears of Exiting may still say no.
struct Exiting {
  mutable bool cancelled = false;
};
void quit();
