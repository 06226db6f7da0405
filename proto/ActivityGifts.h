#pragma once

// What client and server know of single pages of the activity centre.

// Activity::VipGift: a magic weapon for whoever has reached either level.
namespace VipGift {
enum { Level = 60, VipLevel = 3, MagicWeapon = 22 };
inline bool isFor(int level, int vipLevel) { return level >= Level || vipLevel >= VipLevel; }
}  // namespace VipGift

// Activity::GoldSpent: a bag for each of so much gold. What one of them can hold stands in the activities'
// table.
namespace LuckyBag {
inline constexpr int GOLD = 168;
inline constexpr auto ROW = "20131007luckybag";
}  // namespace LuckyBag

// Activity::Online: provisions, with the first award of a day, and as many more with each that follows.
namespace OnlineAward {
inline constexpr int ANIMA = 20;
}

// Activity::GiftCode: its state, and how long a code can be.
namespace GiftCode {
enum { Refused = 0, Open = 1, Over = 2 };
inline constexpr int LONGEST = 32;
}  // namespace GiftCode
