#pragma once

// For looks and proposals. What counts in the game is decided by the server.
double randomShare();        // 0 to 1, never 1
int randomBelow(int count);  // 0 to count − 1
