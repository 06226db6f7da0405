#pragma once

// The Tab key leads from one field that the player can write in to the next, with Shift to the one before.
void watchTabKey();
