#pragma once

// PropertiesResMsg.type: where the client shows a gain
namespace AwardShowType {
enum {
  None = 1,  // nowhere
  Sign = 2,
  Palace = 3,  // this and the next five wait until their screen is ready for them
  TreasuryCards = 4,
  GoldMine = 5,
  BoardGame = 6,
  WorldBoss = 7,
  LeagueWheel = 8,
  Training = 9,
  Campaign = 10,  // this and the next two at the end of a battle
  Merit = 11,
  Challenge = 12,
  Panel = 13,
};
}

// Kinds of reward: the rows of the table of award types
namespace AwardKind {
enum {
  Exp = 1,
  Coin = 2,
  Gold = 3,
  Anima = 4,
  BattleSoul = 5,
  Prestige = 6,
  Peach = 7,
  Merit = 8,
  StrengthenStone = 9,
  Hoe = 10,
  BlueSoul = 11,
  PurpleSoul = 12,
  OrangeSoul = 13,
  Piece1 = 14,  // gem fragments and essence
  Piece2 = 15,
  Item = 18,
  LeagueExp = 19,
  LeagueContribution = 20,
  WuSoul = 21,
  HeroSoul = 23,
  TreasuryExit = 999,
};
}

inline constexpr int MOST_ANIMA = 8000;      // that a player can have
inline constexpr int IDLE_EXPERIENCE = 149;  // for each full minute of idle training

// First parameter of Ask::TakeGift, and the keys of GiftResMsg.list
namespace GiftType {
enum {
  Vip = 1,         // [VIP level]
  Membership = 2,  // [MemberGift::…, level]
  Bookmark = 3,    // [1]
  SevenDays = 6,   // [1]: the next one
  ForGold = 7,     // [gift]
  NewRole = 8,     // [1]
};
}

inline constexpr int GOLD_OF_A_RECHARGE_DAY = 100;  // bought on it, that a gift of SevenDays asks for

// The gifts of the platform's members: coins and stones every day, for each level of theirs, and once a magic
// weapon for those of a year.
namespace MemberGift {
enum { Daily = 1, Yearly = 2 };
inline constexpr int COINS = 5000, STONES = 50, HIGHEST = 8;
inline constexpr int MAGIC_WEAPON = 15;  // the row of its table
}  // namespace MemberGift

// AwardGiftInfoResMsg.type
namespace GiftList {
enum { ForGold = 1, Privileges = 2 };
}

inline constexpr int PRIVILEGE_LIST = 1;  // AwardListResMsg.type
