#pragma once

// What player and server say to each other about the quarry.

enum class QuarryType { Silver = 1, Gold };  // the shovel: Ask::Dig

// What becomes of a vein, when the player has to choose: Ask::ChooseAfterDig.
enum class QuarryChoice {
  Stone = 1,  // it is dug out, for the stones on offer
  Muti        // he keeps it with its multiplier, and gets the few stones below
};
inline constexpr int STONES_WITH_VEIN = 5;
