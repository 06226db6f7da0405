#pragma once

// The underground palace: every tenth floor has a box, which opens when the player has passed it.
inline constexpr int LAST_PALACE_FLOOR = 200, PALACE_BOX_EVERY = 10;

// TempleResMsg.boxes: floor to state
namespace PalaceBox {
enum { CanOpen = 0, Opened = 1, OutOfReach = 2 };
}

// Gold to fill them again, for whoever stands before that floor.
inline constexpr int priceOfPalaceBoxes(int floor) { return 20 * ((floor - 1) / PALACE_BOX_EVERY); }
