#pragma once

// Reads what the game needs from the first moment on, and shows the first screen.
void startUp();
