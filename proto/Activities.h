/*
 * Numbers by which activities and the times of events are told apart in messages and tables, and
 * the minutes online that earn an award.
 */
#pragma once

#include <array>

// CsvOneRecord.activeId, OneActive.activeId and the keys of the activities' table
namespace Activity {
// These are keys of data outside the code: a changed value no longer finds its rows. VipView
// passes VipLevelGifts both to ask whether the activity is open and to open its page.
enum {
  RechargeTiers = 20131001,
  Recruit = 20131002,
  Login = 20131003,
  LevelGifts = 20131004,
  VipGift = 20131005,
  AdviserGifts = 20131006,
  GoldSpent = 20131007,
  VipLevelGifts = 20131008,
  Trial = 20131009,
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

inline constexpr std::array ONLINE_MINUTES = {5, 10, 20, 30, 60};  // of a day that bring an award

// Places in TheTimeResMsg.time
namespace EventTime {
// Boss and LeagueBattle have no end of their own; the other beginnings are followed directly by
// theirs.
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
