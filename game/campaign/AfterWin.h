#pragma once

// From now on each win of the storyline is followed, wherever the player is when he takes his reward.
void followWins();

// What the open map of the storyline shows of the player's progress.
void showProgress();
