#pragma once

// The player's own figure among the heroes.
inline constexpr int ROLE_HERO = 900;

// HeroResMsg.state, HireHeroReqMsg.msgType
namespace RecruitState {
enum { Locked = 0, Open = 1, InSquad = 2, Left = 3 };
}

// HeroLottery.type
namespace LotteryPrize {
enum { Hero = 1, Material = 2, HeroSouls = 3, StrengthenStones = 4, Merit = 5, Prestige = 6, Peaches = 7 };
}

// HtProperty.type. The sixth and the last one are percentages.
namespace HeroProperty {
enum {
  Attack = 1,
  Defence = 2,
  Magic = 3,
  Crit = 6,
  Force = 18,
  Intelligence = 19,
  Command = 20,
  Troops = 21,
  SkillHarm = 22,
};
}
