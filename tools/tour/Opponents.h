#pragma once

// The next battle is against those who hold that point of the storyline.
void meet(int map, int point);
