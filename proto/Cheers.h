#pragma once

// What makes a player's heroes strike harder in the battle of the leagues, and in the tournament.
struct Cheers {
  int gold, coins;         // for one
  int most, mostForCoins;  // that he can have
};
inline constexpr Cheers LEAGUE_CHEERS{.gold = 15, .coins = 20'000, .most = 50, .mostForCoins = 25};
inline constexpr Cheers TOURNAMENT_CHEERS{.gold = 15, .coins = 15'000, .most = 50, .mostForCoins = 50};
inline constexpr int HARM_BY_CHEER = 2;  // percent more, for each
