#pragma once

#include "engine/scene/Sequence.h"
#include "game/campaign/UserStorylineVo.h"

// The player has won at the point where he stood: its story, the functions of the main screen that it opens,
// the next points, a second story, and the way to the next map.
Sequence followWin(UserStorylineDataChange change);

// What the open map of the storyline shows of the player's progress.
void showProgress();
