#pragma once

#include "proto/player.pb.h"
#include "server/Session.h"

// All that a player owns as a plain number. It answers the login.
msg::PlayerInfoResMsg snapshot(const Player& player, int32_t seed);

// What the client is told after it, in the order that it relies on.
void welcome(Session& session, bool isFirstToday);

// What each subject tells, in its own file. Most of it is told again when it changes.
void tellEventTimes(Session& session);
void tellLineUps(Session& session);
void tellHeroes(Session& session);
void tellItems(Session& session);
void tellUses(Session& session);
void tellBook(Session& session);
void tellWarSouls(Session& session);
void tellAdviser(Session& session);
void tellHeroSearch(Session& session);
void tellRecruits(Session& session);
void tellSpecialTraining(Session& session);
void tellMagicWeapons(Session& session);
void tellTalismans(Session& session);
void tellGems(Session& session);
void tellBuildings(Session& session);
void tellQuarry(Session& session);
void tellMorale(Session& session);
void tellChallenges(Session& session);
void tellTraining(Session& session);
void tellPalace(Session& session);
void tellMeritField(Session& session);
void tellWorldBoss(Session& session);
void tellArena(Session& session);
void tellArenaCounts(Session& session);
void tellMembership(Session& session);
void tellGifts(Session& session);
void tellGuide(Session& session);
void tellDailyQuests(Session& session);
void tellSignIn(Session& session);
void tellMails(Session& session);
void tellFriends(Session& session);
void tellLeague(Session& session);   // the player's
void tellLeagues(Session& session);  // all
void tellActivities(Session& session);
void tellRechargeDay(Session& session);
void tellCompensation(Session& session);
void tellMineRobberies(Session& session);
void tellNotices(Session& session, bool greets, const std::string& missed = {});

void welcomeBack(Player& player);   // with a gift, if he was away for long
void raiseAdviser(Player& player);  // as far as what he has learned pays for by now
void wakeWarSouls(Player& player);  // each that the one before it has reached a level for

void trainWhileAway(Player& player);  // in his city, if he has one
int idleExp(const Player& player);    // that his training has brought so far

msg::InitHeroSoulResMsg soulBalls(const SoulTraining& souls);

// For those who play past midnight: the counts of the day start again.
void followDay(Session& session);
void followEventTimes(Session& session);
void followFriends(Session& session);   // who has come and gone
void followFellows(Session& session);   // of his league, likewise
void followTraining(Session& session);  // energy comes twice a day
void followGuide(Session& session);     // tells of the tasks that the player has done or can do now
void followActivities(Session& session);
void countDay(Session& session);  // on which he is here
