#pragma once

#include <vector>

// The activities that are open to the player now and have a page, in the order of their buttons: Activity::….
// The activity centre lists them, and only they can mark its button on the main screen.
std::vector<int> openActivities();
bool isActivityOpen(int activeID);

// Whether an activity has an award for the player to take.
bool isBtnReward(int activeID);
bool isActiveReward();  // whether any has that is open
