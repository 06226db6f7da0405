#pragma once

// Whether an activity has an award for the player to take: Activity::…
bool isBtnReward(int activeID);
bool isActiveReward();  // whether any has
