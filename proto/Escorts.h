#pragma once

#include <algorithm>
#include <cstdint>

// Gold that the road takes, besides what the tables of prices and carts say.

inline constexpr int PRICE_OF_DRAW = 20, PRICE_OF_ESCORT_CHEER = 20;

// A robber takes this much of what the cart is worth by itself, in percent. What fellows of the owner's
// league add to its income stays with him.
inline constexpr int ROBBED_AT_ONCE = 25;
inline constexpr int MOST_ROBBERIES = 2;  // of one cart

// Automatic escort for the rest of the day, whatever the carts are, and the most that it costs with the best.
inline constexpr int PRICE_OF_AUTOMATIC = 10, PRICE_OF_AUTOMATIC_BEST = 400;

// To end the pause after a robbery: 2 for each minute that is left, begun or whole.
inline constexpr int priceOfRobberyPause(int64_t left) {  // in ms
  constexpr int64_t MINUTE = 60'000, MOST = 100'000;
  if (left <= 0) return 0;
  return 2 * static_cast<int>(std::min(MOST, (left - 1) / MINUTE + 1));
}

// TransActionResMsg.actionid when the server refuses. The text yunbiao_action_… says why.
namespace EscortRefusal {
enum {
  NotOpen = 30,
  NoneLeft = 31,    // escorts, today
  IsUnderWay = 32,  // the player's own cart
  PartnerIsTired = 33,
  NoGold = 34,
  BestDrawn = 35,    // no draw brings a better cart
  HasArrived = 36,   // whose cart he wants to rob; this and the rest, too
  Accompanies = 37,  // he is the owner's partner, or the owner his
  JustRobbed = 38,
  NothingLeft = 39,
  HasToRest = 40,
  NoRobberyLeft = 41,
};
}
