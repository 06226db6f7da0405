#pragma once

// What the player asks the server for, and what the server tells in answer. Messages carry these
// numbers as plain integers. Parameters stand in brackets, texts in quotes.

// IntReqMsg.msgType: most small operations of the game.
namespace Ask {
enum {
  // Battles and campaign
  EndBattle = 2,      // [battle type, point]: the replay is over
  GiveUpBattle = 3,   // [battle type, point]
  StorySeen = 10,     // the map's opening story
  Challenges = 27,    // the state of the challenge maps
  BattleReport = 43,  // [battle type or nothing] "report"
  PointReports = 57,  // [battle type, point]: who fought there before
  MoraleIsDue = 99,   // a point of morale has grown
  BuyMorale = 100,
  BuyTrainingEnergy = 29,
  PassTraining = 30,   // [map]: the rest of it at once
  CollectMerit = 28,   // from the merit field
  OpenPalaceBox = 44,  // [floor]
  BuyPalaceAttempt = 45,
  RefreshPalaceBoxes = 46,

  // Items
  StrengthenEquip = 6,   // [container, cell]
  SellEquip = 7,         // [container, cell]
  MoveItem = 8,          // [container, cell, to container, to cell, 1 if that is free: else to another cell]
  ReplaceTalisman = 35,  // [container, cell, hero, 3]
  SetGem = 21,           // [container, cell, hero, 3, 1 keeps the old gem's training for gold]
  RemoveGem = 22,        // [hero, 3, hole]
  TrainGem = 23,         // [hero, 3, gem, 0 fragments | 1 gold]
  TakeApart = 20,        // [container, cell, 0 | 1 for gold, 0], or a set gem: [hero, 3, 0 | 1, 1, hole]
  ForgeSoul = 81,        // [0 gold | 1 experience]
  PassOnEquip = 60,      // [to hero or 0, from hero]

  // Heroes, adviser, heavenly book
  SearchHeroes = 97,       // [1 once | 2 ten times, 1 coins | 2 gold]
  TrainHero = 98,          // [1 train | 2 next star, hero]
  TrainHeroLine = 90,      // [hero, line]
  AdvanceHero = 91,        // [hero, 0 | 1 for gold]
  OfferToAdviser = 13,     // [1 peaches | 2 gold]
  SwapAdviserSkills = 15,  // [place, place]
  LightStar = 16,          // [star]
  TrainWarSouls = 80,

  // Home city and stores
  Produce = 17,         // [building, product, provisions that it takes]
  ProduceForGold = 25,  // [1 finish what runs | 2 start and finish, building, product, provisions]
  Harvest = 18,         // [building]
  StartIdleTraining = 4,
  EndIdleTraining = 5,
  Dig = 24,                // [1 silver | 2 gold shovel]
  ChooseAfterDig = 26,     // [1 take the stones | 2 keep the multiplier]
  ExchangeMoneyTree = 12,  // [times]
  RaisePrestige = 33,
  TakeSalary = 34,  // [its amount]
  BuyBackList = 49,
  BuyGoods = 50,  // [goods, type, place of a coloured gem]
  MysticalGoods = 40,
  BuyMysticalGoods = 41,  // [slot]
  RefreshMysticalGoods = 78,
  AskBeforeSpending = 31,  // [0 off | 1 on, VipFunc, …]

  // Contests
  Arena = 32,
  BuyArenaAttempt = 56,
  ClearArenaPause = 36,
  TakeArenaAward = 42,  // [date]
  EnterWorldBoss = 61,
  LeaveWorldBoss = 62,
  CheerWorldBoss = 63,
  BuyWorldBossAttempt = 64,
  ClearWorldBossPause = 66,
  EnterTournament = 71,
  LeaveTournament = 72,
  JoinTournament = 73,
  CheerTournament = 70,  // [0 gold | 1 coins]
  LeagueBattle = 54,
  JoinLeagueBattle = 55,
  CheerLeagueBattle = 65,  // [0 gold | 1 coins]
  Ranking = 51,

  // Games and gold mine
  Treasury = 74,
  TurnCard = 75,  // [place]
  DealCards = 76,
  MoveInTreasury = 77,  // [1, 0] next level, [0, 0 | 1 for gold] start again
  BoardGame = 94,       // [BoardAction, …]
  GoldMine = 88,        // [MineAction, …]

  // Gifts, activities, quests
  Activities = 53,
  TakeActivityAward = 48,     // [activity, …]
  NewActivities = 95,         // those that the server made up
  TakeNewActivityAward = 96,  // [activity, row]
  TakeGift = 39,              // [GiftType, …]
  GiftsForGold = 93,
  PrivilegeGifts = 86,
  TakePrivilegeGift = 87,  // "gift", "code"
  SevenDayAward = 92,
  TakeCompensation = 58,  // [gift]
  TakeDailyAward = 37,    // [quest]
  TakeGuideAward = 38,    // [quest]
  GuideStepDone = 79,     // [step]
  Invitations = 67,
  FriendInvited = 68,
  TakeInvitationAward = 69,  // [reward, or 0 for today's]

  CheckPlatformLogin = 59,  // "open id", "open key", "platform"
  Test = 9999,
};
}

// StrReqMsg.msgType
namespace AskByText {
enum {
  RedeemCode = 1,  // "code"
};
}

// IntResMsg.msgType
namespace Told {
enum {
  InvitationAwardIsDue = 1,
  EscortsBegin = 2,
  EscortsEnd = 3,
  CustomerService = 6,  // "contact", "group"
  GoldMine = 7,         // "holders by level, joined by commas", "own level", "league"
  GoldMineRobbed = 8,   // "notice"
  SevenDayAward = 9,    // [gold bought today, 1 its award is taken]
  Morale = 10,          // [morale, most or -1, ms until the next point or -1]
  HeroLeft = 11,        // [hero]
  HeroGranted = 12,     // [hero]
};
}

// First parameter of Ask::BoardGame.
namespace BoardAction {
enum {
  Enter = 1,  // [1 open the board | 2 only tell, 1 he still sees it]
  Roll = 2,
  Arrived = 3,
  Teleport = 4,  // [point]
  WaitIsOver = 5,
  BuyGoods = 6,  // [slot, goods]
  Answer = 7,    // [option]
  BuyEnergy = 8,
  BuyTeleport = 9,
};
}

// First parameter of Ask::GoldMine.
namespace MineAction {
enum {
  Overview = 0,
  Holes = 1,    // [level]
  Occupy = 2,   // [level, hole, 1 double yield]
  Harvest = 3,  // [level]
  BuyAttempt = 4,
};
}

// TransFoodReqMsg.msgType
namespace EscortAction {
enum {
  Enter = 1,
  DrawCart = 2,
  BuyTopCart = 3,
  BuyEscort = 4,
  BuyCheer = 5,
  BuyRobbery = 6,
  Start = 7,  // "partner"
  ClearRobberyPause = 9,
  SetAutomatic = 11,  // "0" off, "1", "2"
  Leave = 12,
  ResultSeen = 13,   // "escort"
  RobberySeen = 14,  // "report"
};
}

// LeagueReqMsg.action; LeagueActionSucResMsg.action confirms it or tells how it ended.
namespace LeagueAction {
enum {
  Open = 1,
  Found = 2,  // [banner] "name"
  FoundNameRefused = 3,
  Apply = 4,  // [league]
  QuickJoin = 5,
  QuickJoinFailed = 6,
  Joined = 7,
  ConditionNotMet = 8,
  Quit = 9,  // [league]
  QuitRefused = 10,
  Settings = 11,  // [1 joins without asking, arena rank, level] "notice", "introduction"
  Accept = 12,    // with userId, as the next four
  Refuse = 13,
  MakeViceLeader = 14,
  Expel = 15,
  Donate = 16,  // [tier, 1 to 3]
  Water = 17,   // [1 free | 2 for gold]
  SpinWheel = 18,
  Refused = 19,  // with a LeagueRefusal::…
};
}

// LeagueActionSucResMsg.refusal. The text bund_refusal… says why.
namespace LeagueRefusal {
enum {
  Dissolved = 1,
  Full = 2,
  TurnedDown = 3,  // today
  TooManyApplicants = 4,
  TooManyLeagues = 5,  // to found another one
  TooFast = 6,
};
}

// leagueBattleStateResMsg.action: whether the player fights with his league at eight.
namespace LeagueBattleState {
enum { NotSignedUp = 1, AlreadySignedUp = 2, SignedUp = 3, HasBegun = 4 };
}

// LeagueRoundRes.action: what the player's league did.
namespace LeagueRound {
enum { Fought = 1, Bye = 2, Out = 3 };
}

// FriendReqMsg.act
namespace FriendAction {
enum {
  Open = 1,
  AddByName = 2,
  Add = 3,  // a friend, or a friend as close friend
  Remove = 4,
  RemoveClose = 5,
  Block = 6,
  Unblock = 7,
  Accept = 8,
  Refuse = 9,
  Profile = 10,
  SendFlowers = 11,
  LookAtFlowers = 12,  // that he has got
};
}

// FriendActionMsg.action
namespace FriendNews {
enum { NobodyOfThatName = 1, FlowersSent = 2, Done = 3 };
}

// ChooseSexResMsg.isSuc
namespace NewRole {
enum { Created = 1, NameNotAllowed = 2, NameTaken = 3 };
}

// MailActionReqMsg.actionId and MailActionResMsg.actionId
namespace MailAction {
enum { Read = 1, TakeAttachment = 2, Delete = 3 };
}

// SignActionReqMsg.actionId
namespace SignAction {
enum { Sign = 1, TakeAward = 2, MakeUp = 3 };
}

// SignInfoResMsg.actionId
namespace SignNews {
enum { State = 1, Signed = 2, AwardTaken = 3 };
}
