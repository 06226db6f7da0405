#pragma once

// What two heroes ask of whoever wins them by deeds, in the activity centre. Each wants to see a friend
// first.

namespace ZhaoYun {
enum {
  Id = 501,
  Friend = 8,
  Level = 70,
  StrengthenStones = 3000,
  PurpleSouls = 10'000,
  GoldForLevel = 1000,  // in place of each of these
  GoldForStones = 2000,
  GoldForSouls = 3000,
  VipLevel = 7,  // who needs no other deed than the first
};
// The third parameter of Ask::TakeActivityAward, where the second is the deed
enum { Free = 0, ForGold = 1 };
constexpr int LAST_DEED = 4;
constexpr int AT_ONCE = 5;  // in place of a deed: he comes for that VIP level
}  // namespace ZhaoYun

namespace DiaoChan {
enum {
  Id = 300,
  Friend = 2,
  Coins = 100'000,
  StrengthenStones = 200,
  PurpleSouls = 6000,
  Gold = 1600,  // in place of the souls
};
constexpr int LAST_DEED = 3;
// In the activities' table: what she asks for, and what she gives for it
namespace Asks {
enum { Coins = 1, StrengthenStones = 3, SoulsOrGold = 9 };
}
namespace Gives {
enum { PurpleSouls = 18, Herself = 19, Experience = 20 };
}
enum { ForSouls = 1, ForGold = 2 };
}  // namespace DiaoChan
