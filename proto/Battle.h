#pragma once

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

// SkillResult.sts
namespace HitStatus {
enum { None = 0, Dodge = 1, Block = 2, Crit = 4, InstantKill = 8, Strong = 10 };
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
