/*
 * Gives chat its numbers: the channels, the codes of a request and the kinds of piece in a line.
 * Being plain enums inside namespaces, they turn into int without a cast.
 */
#pragma once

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
