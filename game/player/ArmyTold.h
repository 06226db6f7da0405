#pragma once

// The player has heard of his heroes and line-ups, and can go on. Our server has told all else by then. Of
// others nobody knows when they have: LoginComplete leaves them time, for whoever wants to know what a broken
// line has left open.
struct ArmyTold {};
bool isArmyTold();
