#pragma once

// The kinds and states that client and server call by number. Messages and tables carry them as plain
// integers.

// BattleReqMsg.battleType, and wherever a battle is told apart
namespace BattleType {
enum {
  Storyline = 1,
  Training = 2,
  Challenge = 3,
  Palace = 4,
  Merit = 5,
  Arena = 11,
  Tournament = 12,
  WorldBoss = 15,
  GoldMine = 16,
  Escort = 20,
  BoardPoint = 21,
  BoardRival = 22,
};
}

namespace ItemType {
enum { Weapon = 1, Armor = 2, MagicWeapon = 3, Talisman = 4, Gem = 5 };
}

// ItemInfoResMsg.source: how a new item is announced; any other at once
namespace ItemSource {
enum { AfterBattle = 6, Silent = 8 };
}

inline constexpr int ITEM_GONE = -1;  // ItemInfoResMsg.itemId: the player has it no more

// Containers that are nobody's: ItemInfoResMsg.containerId
namespace Bag {
enum { Equip = -1, Talisman = -2, Gem = -3 };
}

// Cells of each bag.
namespace BagSize {
enum { Equip = 100, Talisman = 60, Gem = 120 };
}

// The player's own figure among the heroes.
inline constexpr int ROLE_HERO = 900;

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
  Piece1 = 14,  // gem fragments and essence as the player has them
  Piece2 = 15,
  GemEssence = 16,  // the same two in lists of rewards
  GemFragment = 17,
  Item = 18,
  LeagueExp = 19,
  LeagueContribution = 20,
  HeroSoul = 23,
  TreasuryExit = 999,
};
}

// First parameter of Ask::TakeGift, and the keys of GiftResMsg.list
namespace GiftType {
enum {
  Vip = 1,         // [VIP level]
  Membership = 2,  // [1 daily, level | 2 yearly]
  Bookmark = 3,    // [1]
  SevenDays = 6,   // [day]
  ForGold = 7,     // [gift]
  NewRole = 8,     // [1]
};
}

// Functions that are counted by the day or cost gold: ComsumeResMsg, ConsumeTipsMsg, the price table
namespace VipFunc {
enum {
  MoneyTree = 1,
  CollectMerit = 2,
  ForgeSoul = 3,
  ForgeSoulForGold = 4,
  GoldHoe = 5,
  SilverHoe = 6,
  OfferPeaches = 7,
  OfferGold = 8,
  Salary = 9,
  BuyPalaceAttempt = 10,
  BuyMorale = 11,
  GoldMine = 12,
  BuyGoldMine = 13,
  BuyWorldBossAttempt = 14,
  CheerWorldBoss = 15,
  BuyBoardEnergy = 16,
  BuyTeleport = 17,
  BuyTrainingEnergy = 18,
  BuyArenaAttempt = 19,
  ClearArenaPause = 20,
  ArenaAward = 21,
  TreasuryFree = 22,
  TreasuryForGold = 23,
  TreasuryCard = 24,
  BlueSoulTraining = 25,
  PurpleSoulTraining = 26,
  TakeAllSouls = 27,
  RemoveGem = 28,
  DowngradeMagicWeapon = 29,
  WaterLeagueTree = 30,
  FinishProduction = 31,
  RefreshMysticalGoods = 32,
  BuyEscort = 33,
  BuyRobbery = 34,
  DrawCart = 35,
  AskToDrawCart = 36,
  CheerEscort = 37,
};
}

namespace ChatChannel {
enum { Loudspeaker = 1, System = 2, Notice = 3, World = 4, League = 5, Private = 6, Console = 7 };
}

// ChatReqMsg.code
namespace ChatCode {
enum { CallToWater = 14, Block = 101, Unblock = 102, Test = 103 };
}

// The pieces of a chat line: "type" in ChatResMsg.appendData
namespace ChatPiece {
enum {
  Text = 1,
  Player = 2,
  Hero = 3,
  HeroSkill = 4,
  Adviser = 5,
  AdviserSkill = 6,
  Weapon = 7,
  Armor = 8,
  MagicWeapon = 9,
  Talisman = 10,
  Gem = 11,
  Formation = 12,
  Challenge = 13,
  ArenaReward = 14,
  Escort = 15,
  LeagueTree = 16,
  Activity = 17,
  BattleReport = 18,
  BossAward = 19,
  Membership = 20,
};
}

// FriendActionRes.whitch; the senders of flowers are a list of the client's own
namespace FriendList {
enum { Friends = 1, Blocked = 2, Requests = 3, Close = 4, Flowers = 5 };
}

// CsvOneRecord.activeId, OneActive.activeId and the keys of the activities' table
namespace Activity {
enum {
  RechargeTiers = 20131001,
  Recruit = 20131002,
  Login = 20131003,
  LevelGifts = 20131004,
  VipGift = 20131005,
  AdviserGifts = 20131006,
  GoldSpent = 20131007,
  VipLevelGifts = 20131008,
  ChapterHeroes = 20131010,
  GiftCode = 20131011,
  OnlineClaimed = 20131012,
  ThreeSteps = 20131013,
  FirstRecharge = 20131014,
  Score = 20131015,
  Invitations = 20131016,
  SevenDays = 20131017,
  Vip7Tasks = 20131018,
  HolidayRecharge = 20131019,
  HolidayGift = 20131020,
  Online = 20131021,
  ThreeDays = 20131022,
  ChapterAwards = 20131023,
};
}

// Places in TheTimeResMsg.time
namespace EventTime {
enum {
  Boss = 1,
  LeagueBattleSignUp = 2,
  LeagueBattleSignUpEnd = 3,
  LeagueBattle = 4,
  FirstEscorts = 5,
  FirstEscortsEnd = 6,
  SecondEscorts = 7,
  SecondEscortsEnd = 8,
  TournamentSignUp = 9,
  TournamentSignUpEnd = 10,
  FirstBoss = 11,
  FirstBossEnd = 12,
  SecondBoss = 13,
  SecondBossEnd = 14,
};
}

// HeroResMsg.state, HireHeroReqMsg.msgType
namespace RecruitState {
enum { Locked = 0, Open = 1, InSquad = 2, Left = 3 };
}

// HeroLottery.type
namespace LotteryPrize {
enum { Hero = 1, Material = 2, HeroSouls = 3, StrengthenStones = 4, Merit = 5, Prestige = 6, Peaches = 7 };
}

// HtProperty.type
namespace HeroProperty {
enum { Attack = 1, Defence = 2, Magic = 3, Force = 18, Intelligence = 19, Command = 20, Troops = 21 };
}

// Kinds of soul training and of its balls
namespace SoulKind {
enum { Blue = 3, Purple = 4 };
}

// ReceiveHeroSoulReqMsg.msgType
namespace SoulGain {
enum { Take = 1, TakeAllForGold = 2, BuyBatches = 3 };
}

// How souls are trained and exchanged
namespace SoulRule {
enum {
  Balls = 8,  // of a training
  FullBall = 15,
  PurpleLevel = 40,  // of whoever trains purple ones; a VIP may at any
  OrangeLevel = 80,
  MostBatches = 99,
  BlueExchanged = 100,
  PurpleForThem = 10,
};
}

// What is paid for trainings, however often
namespace TrainingPrice {
enum {
  BlueSouls = 10000,  // coins, as the next two
  PurpleSouls = 50000,
  SoulsAgain = 3000,
  AllSouls = 60,  // gold
  GemFragments = 100,
  GemGold = 100,
  WarSouls = 100,  // battle souls
};
}

// MagicStageReqMsg.msgType and MagicStageResMsg.msgType; State comes only from the server
namespace MagicAction {
enum { State = 0, Upgrade = 1, Downgrade = 2, Sell = 3 };
}

// MagicStageReqMsg.downType
namespace MagicDowngrade {
enum { Free = 1, ForGold = 2 };
inline constexpr int GOLD = 10;  // its price
}  // namespace MagicDowngrade

// BuildingResMsg.itemId: what a building yields
namespace Building {
enum { Coin = 1, Anima = 2, Merit = 3, BookFragments = 4, StrengthenStones = 5 };
}

// BookPro.id
namespace WarSoul {
enum { Troops = 1, Tenacity = 2, Defence = 3, Crit = 4, NoCrit = 5, Attack = 6, Magic = 7, Heroic = 8 };
}

// SkillResult.sts
namespace HitStatus {
enum { None = 0, Dodge = 1, Block = 2, Crit = 4, InstantKill = 8, Strong = 10 };
}

// MyZillionaireResMsg.type
namespace BoardNews {
enum {
  Entered = 1,
  Moved = 2,
  Arrived = 3,
  WaitIsOver = 4,
  Goods = 5,
  Quiz = 6,
  EnergySpent = 8,
  EnergyGained = 9,
  TeleportsGained = 10,
};
}

// SkillResult.bId: lasting states, the rows of BufferInfo. A shield halves blows, a broken guard lets more
// through.
namespace Buff {
enum {
  AttackUp = 101,
  DefenceUp = 102,
  MagicUp = 103,
  DodgeUp = 104,
  CritUp = 105,
  AttackDown = 106,
  DefenceDown = 107,
  MagicDown = 108,
  DodgeDown = 109,
  CritDown = 110,
  MagicShield = 111,
  Shield = 112,  // with it he stands up again who has survived with a last soldier
  GuardBroken = 113,
  MagicGuardBroken = 114,
  Inspired = 115,  // plain blows bring more anger
  Stunned = 116,
  Poisoned = 117,
  Sealed = 118,  // no skill, plain blows alone
  HitDown = 119,
  HitUp = 120,
};
}

// ZhenfaReqMsg.dataSrc
namespace LineUpFrom {
enum { Escort = 1, Tournament = 2 };
}

// What the tutorial leads a player to: the ids of the tasks in the table "guide", of the server's list of
// tasks and of a campaign point's `guide` column alike.
namespace GuidActionId {
enum {
  WearEquipment = 1,
  StrengthenEquipment = 2,
  SwitchLeadSkill = 3,
  LightBookStar = 4,
  RecruitHero = 5,
  WearMagicWeapon = 6,
  UpgradeMagicWeapon = 7,
  StudyWithAdviser = 8,
  VisitHome = 9,
  BackToCampaign = 10,
  RaiseReputation = 11,
  LookAtLeague = 12,
  WearTalisman = 13,
  SetGems = 14,
  FillLineUp = 15,
  TrainGem = 16,
  FirstSearch = 17,
  SecondSearch = 18,  // the scripted one, which the campaign waits for
  PlayBoardGame = 19,
  OpenChallenges = 20,
  TrainHero = 21,
  RaiseHeroStar = 22,
  DigInQuarry = 23,
  FightForMerit = 24,
  EnterPalace = 25,
  FightInArena = 26,
};
}

// ErrorResMsg.errorCode, as far as the player is told
namespace Refusal {
enum {
  GemBagFull = 28,
  WrongCode = 30,
  CodeUsed = 31,
  CodeAlreadyRedeemed = 32,
  MineOccupied = 33,
  MineExhausted = 34,
  MineHarvested = 35,
  HoldsAnotherMine = 36,
};
}
