#pragma once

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
