/*
 * Puts together what a client gets when a player enters, and what it gets when a new day begins
 * while he plays. snapshot fills a single message from the player, and welcome then lets one
 * subject after another tell its part. followDay goes through a shorter list, of what a new day
 * touches. Both use the local beginDay, which notes in the session the date that the player has
 * been told of.
 */
#include "server/Welcome.h"

#include <set>
#include <utility>

#include "engine/platform/Time.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/LvAndExpInfo.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/activity/WeeklyTasks.h"
#include "server/welfare/DailyQuests.h"
#include "server/welfare/Gifts.h"

namespace {

constexpr int PRIVILEGES = 26;  // a row of the main screen's buttons

// Functions of the main screen that no point of the campaign opens are there from the start.
std::vector<int> functionsFromTheStart() {
  std::set<int> opened;
  for (const auto& point : table<StorylinePointInfo>())
    opened.insert(point.openFunctionId.begin(), point.openFunctionId.end());
  std::vector<int> functions;
  for (const auto& function : table<MainIconButtonInfo>())
    if (!opened.contains(function.id)) functions.push_back(function.id);
  return functions;
}

void add(const Campaign& campaign, msg::PlayerInfoResMsg& message) {
  message.set_zzchapterid(campaign.map);
  message.set_zznodeid(campaign.next());
  message.set_zzcurrentlyids(joined(campaign.open));
  message.set_zzdialogflag(campaign.storySeen);
  message.set_tzchapterid(campaign.challengeMap);
  message.set_tznodeid(campaign.challengePoint);
}

// False: he has been told of today.
bool beginDay(Session& session) {
  ::beginDay(session.player);
  // The exchange notes the date while it compares: with 5 told and 6 today it gives true once,
  // then false until the date changes again.
  return std::exchange(session.dayTold, session.player.today.date) != session.player.today.date;
}

}  // namespace

msg::PlayerInfoResMsg snapshot(const Player& player, int32_t seed) {
  static const std::vector<int> functions = functionsFromTheStart();
  const LvAndExpInfo* level = table<LvAndExpInfo>().find(player.level);
  msg::PlayerInfoResMsg message;
  message.set_msgcheckcode(seed);
  message.set_namesanswered(true);
  message.set_servertime(wallClock());
  message.set_serverid(1);
  message.set_userid(player.id);
  message.set_name(player.name);
  message.set_sex(player.sex);
  message.set_level(player.level);
  message.set_exp(player.exp);
  message.set_expmax(level ? level->exp : 0);
  message.set_viplevel(player.vipLevel);
  message.set_payamount(player.goldBought);
  message.set_prestigelevel(player.prestigeLevel);
  message.set_roleheroid(player.roleHero);
  message.set_roleskillid(player.roleSkill);
  message.mutable_funcids()->Add(functions.begin(), functions.end());
  // Number 26 is passed on only while isPrivilegeLeft says so; his other functions go through as
  // they are.
  for (const int function : player.functions)
    if (function != PRIVILEGES || isPrivilegeLeft(player)) message.add_funcids(function);
  message.set_collecttype(player.souls.kind);
  *message.mutable_cursoul() = soulBalls(player.souls);
  // When idleSince is 0, both fields stay unset.
  if (player.idleSince) {
    message.set_keepoltime(player.idleSince);
    message.set_keepolexp(idleExp(player));
  }
  tellTotals(player, message);
  add(player.campaign, message);
  return message;
}

void welcome(Session& session, bool isFirstToday) {
  // The answer does not matter here, since everything is told anyway. The call is for the note of
  // the date, without which followDay would tell the same day again.
  beginDay(session);
  // Before the tellings, so that they already show what it changes in the player.
  welcomeBack(session.player);
  countDay(session);
  beginWeek(session);
  sendQuestAwards(session);
  tellEventTimes(session);
  tellMorale(session);
  tellLineUps(session);  // the player's power is that of the heroes who stand in one
  tellHeroes(session);
  tellMagicWeapons(session);
  tellItems(session);
  tellTalismans(session);
  tellGems(session);
  tellUses(session);
  tellBook(session);
  tellWarSouls(session);
  tellBuildings(session);
  tellQuarry(session);
  tellAdviser(session);
  tellHeroSearch(session);
  tellRecruits(session);
  tellSpecialTraining(session);
  tellTraining(session);
  tellPalace(session);
  tellMeritField(session);
  tellWorldBoss(session);
  tellArena(session);
  tellGuide(session);
  tellFinishedTasks(session);
  tellCompensation(session);
  tellMembership(session);
  tellGiftsForGold(session);
  tellGifts(session);
  tellDailyQuests(session);
  tellSignIn(session);
  tellMails(session);
  tellFriends(session);
  tellLeague(session);
  tellMineRobberies(session);
  DecidedFight& fight = session.player.fight;  // that he has not seen to its end
  // A newsUntil of 0 sets no limit. With 5000, the news still counts at 4999 and no longer at
  // 5000.
  const bool isNews = !fight.newsUntil || wallClock() < fight.newsUntil;
  // The exchange empties the fight as its news is taken, so the next welcome does not tell it
  // again. News that is empty or too late leaves the fight as it is.
  tellNotices(session, isFirstToday, isNews && !fight.news.empty() ? std::exchange(fight, {}).news : "");
}

void followDay(Session& session) {
  if (!beginDay(session)) return;
  // One deed for the whole list: if a part of it fails, the player hears none of it.
  session.act("new day", [&] {
    countDay(session);
    beginWeek(session);
    sendQuestAwards(session);
    tellUses(session);
    tellChallenges(session);
    tellHeroSearch(session);
    tellTraining(session);
    tellPalace(session);
    tellMeritField(session);
    tellArenaCounts(session);
    tellDailyQuests(session);
    tellSignIn(session);
    tellActivities(session);
    tellRechargeDay(session);
    tellGifts(session);
    tellFriends(session);
    tellNotices(session, false);
  });
}
