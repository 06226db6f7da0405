/*
 * Raises a player's prestige level one row at a time and pays the salary that belongs to the level
 * he holds. A new level may also open a seat, a formation or bring a magic weapon, wherever its
 * row has a value other than 0.
 */
#include "game/economy/ReputationLvInfo.h"
#include "proto/Ask.h"
#include "server/Answers.h"
#include "server/DailyQuests.h"
#include "server/Items.h"
#include "server/LineUps.h"
#include "server/Rewards.h"
#include "server/Uses.h"

namespace {

const AnswersAsk raise(Ask::RaisePrestige, [](Session& session, const msg::IntReqMsg&) {
  Player& player = session.player;
  const ReputationLvInfo* next = table<ReputationLvInfo>().find(player.prestigeLevel + 1);
  // Prestige is a threshold here and isn't spent. At the last row find has no next one, and the
  // wish is refused.
  if (!next || player.purse.prestige < next->pre) return session.refuse();
  player.prestigeLevel = next->lv;
  msg::PropertiesResMsg news;
  news.set_prestigelevel(next->lv);
  session.send(news);
  if (next->posNum) openSeat(session);
  if (next->formation) openFormation(session, next->formation);
  if (next->magicWeapon) receive(session, ItemType::MagicWeapon, next->magicWeapon);
});

const AnswersAsk takeSalary(Ask::TakeSalary, [](Session& session, const msg::IntReqMsg&) {
  const ReputationLvInfo* level = table<ReputationLvInfo>().find(session.player.prestigeLevel);
  // The row is looked up first, so a level without one doesn't use up the salary.
  if (!level || !use(session, VipFunc::Salary, 1)) return session.refuse();
  give(session, {.purse = {.coin = level->rev}});
  countDailyAction(session, DailyAction::TakeSalary);
});

}  // namespace
