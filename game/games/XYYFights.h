#pragma once

#include "engine/Owner.h"

// Whoever waits for the player at his point of the board.
void lineUpAgainstNode();             // enemies of a table, over the board
void fightHere(const Owner& scene);   // once more, if he wants to, or another player
void startFight(const Owner& scene);  // from the line-up
