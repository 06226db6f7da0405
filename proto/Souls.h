#pragma once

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

// BookPro.id
namespace WarSoul {
enum { Troops = 1, Tenacity = 2, Defence = 3, Crit = 4, NoCrit = 5, Attack = 6, Magic = 7, Heroic = 8 };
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
