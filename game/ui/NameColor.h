#pragma once

#include "engine/controls/Label.h"

// Writes a name in the colour of its quality, with an edge that it stands out from, whatever lies behind.
void colorName(Label& name, Color color);

// What the player lacks is red wherever he reads of it, most of all a price that he can't pay.
inline constexpr Color LACKING = 0xFF6050;
void colorPrice(Label& price, bool canPay, Color usual = WHITE);

// "38272（您：26614）", green when the player has at least as much.
void compareStrength(Label& label, int theirs, int own);
