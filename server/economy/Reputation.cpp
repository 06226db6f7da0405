/*
 * Raises a player's reputation level when his prestige suffices, and pays a salary that depends on
 * the level reached. nextLevel decides for both the request and the guide step, so the guide asks
 * only for what raise would grant.
 */
#include "game/economy/ReputationLvInfo.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/formation/LineUps.h"
#include "server/guide/Guide.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

// Null: the player has not earned it yet.
const ReputationLvInfo* nextLevel(const Player& player) {
  // There is no row above the highest level, which ends the climb. Prestige is a threshold and is
  // not spent, so a player far ahead rises one level with each request.
  const ReputationLvInfo* next = table<ReputationLvInfo>().ifAny(player.prestigeLevel + 1);
  return next && player.purse.prestige >= next->pre ? next : nullptr;
}

const GuideStep raiseOnce{GuidActionId::RaiseReputation,
                          [](Player& player) { return nextLevel(player) != nullptr; }};

const AnswersAsk raise(Ask::RaisePrestige, [](Session& session, const msg::IntReqMsg&) {
  Player& player = session.player;
  const ReputationLvInfo* next = nextLevel(player);
  if (!next) return session.refuse();
  player.prestigeLevel = next->lv;
  msg::PropertiesResMsg news;
  news.set_prestigelevel(next->lv);
  session.send(news);
  // A 0 in the row means that this level brings nothing of that kind.
  if (next->posNum) openSeat(session);
  if (next->formation) openFormation(session, next->formation);
  if (next->magicWeapon)
    receive(session, {.type = ItemType::MagicWeapon, .row = next->magicWeapon}, ItemSource::Granted);
  countGuideStep(session, GuidActionId::RaiseReputation);
});

const AnswersAsk takeSalary(Ask::TakeSalary, [](Session& session, const msg::IntReqMsg&) {
  const ReputationLvInfo* level = table<ReputationLvInfo>().find(session.player.prestigeLevel);
  // The level is looked up first, so that a player without one does not use up his salary.
  if (!level || !use(session, VipFunc::Salary, 1)) return session.refuse();
  give(session, {.purse = {.coin = level->rev}});
  countDailyAction(session, DailyAction::TakeSalary);
});

}  // namespace
