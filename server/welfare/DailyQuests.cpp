/*
 * Counts what a player does each day towards the quests in PLAN and hands out their awards. Other
 * code reports an action through countDailyAction; tellDailyQuests then fills in actions that have
 * nothing left to do and sends the whole state. An award is taken by request on the day itself, or
 * comes by letter through sendQuestAwards. Whichever way an action reaches its number,
 * countTaskDay hears of it once a day.
 */
#include "server/welfare/DailyQuests.h"

#include <algorithm>
#include <map>
#include <utility>

#include "game/welfare/DailyQuestInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/activity/WeeklyTasks.h"
#include "server/social/Letters.h"

namespace {

// A quest is done when all its rows are: quest 1 needs one salary, one shake of the money tree and
// three harvests.
constexpr struct {
  int quest, action, times;
} PLAN[] = {
    {1, DailyAction::TakeSalary, 1},    {1, DailyAction::ShakeMoneyTree, 1},
    {1, DailyAction::Harvest, 3},       {2, DailyAction::StudyWithAdviser, 3},
    {2, DailyAction::Dig, 1},           {2, DailyAction::TrainSouls, 1},
    {2, DailyAction::ForgeSoul, 1},     {3, DailyAction::FightInArena, 3},
    {3, DailyAction::FightBoss, 1},     {3, DailyAction::JoinTournament, 1},
    {4, DailyAction::Donate, 1},        {4, DailyAction::Water, 1},
    {4, DailyAction::SendFlowers, 1},   {5, DailyAction::SignIn, 1},
    {5, DailyAction::Train, 3},         {5, DailyAction::FightForMerit, 1},
    {5, DailyAction::ExplorePalace, 1}, {5, DailyAction::HuntForTreasure, 1},
    {5, DailyAction::Escort, 1},
};

// Made when the first file registers, which may be before anything in this one.
auto& testsOfEnd() {
  static std::map<int, std::function<bool(Player&)>> all;
  return all;
}

void countWhatIsOver(Session& session) {
  Player& player = session.player;
  for (const auto& [quest, action, times] : PLAN) {
    const auto isOver = testsOfEnd().find(action);
    int& done = player.today.quests.done[action];
    if (done >= times || isOver == testsOfEnd().end() || !isOver->second(player)) continue;
    // done refers to the stored count, so from now on the test above skips this action and its day
    // is not counted twice.
    done = times;
    countTaskDay(session, action);
  }
}

bool isTaken(const DailyQuests& quests, int quest) { return std::ranges::count(quests.taken, quest); }

bool isDone(DailyQuests& quests, int quest) {
  // Rows of other quests pass at once. The record cannot be const, since [] puts in a 0 for an
  // action not yet counted.
  return std::ranges::all_of(
      PLAN, [&](const auto& part) { return part.quest != quest || quests.done[part.action] >= part.times; });
}

const AnswersAsk takeAward(Ask::TakeDailyAward, [](Session& session, const msg::IntReqMsg& ask) {
  const int id = numberOf(ask, 0);
  const DailyQuestInfo* quest = table<DailyQuestInfo>().find(id);
  DailyQuests& today = session.player.today.quests;
  if (!quest || isTaken(today, id) || !isDone(today, id)) return session.refuse();
  // Noted before the message below is built, so that the client sees the quest as taken.
  today.taken.push_back(id);
  give(session, rewardOf(quest->award), AwardShowType::Panel);
  tellDailyQuests(session);
});

}  // namespace

NothingLeftToDo::NothingLeftToDo(int action, std::function<bool(Player&)> test) {
  // There is one test for each action; registering another for the same action replaces it.
  testsOfEnd()[action] = std::move(test);
}

void countDailyAction(Session& session, int action) {
  // A copy on purpose: tellDailyQuests may raise the stored count to the full number and count the
  // day itself. With 1 of 3 done, the copy stays 1 and the check below does not count it again.
  // Without such a test, the third training counts, and a fourth does not, as 4 is not 3.
  const int done = ++session.player.today.quests.done[action];
  tellDailyQuests(session);
  const auto isItNow = [&](const auto& part) { return part.action == action && part.times == done; };
  if (std::ranges::any_of(PLAN, isItNow)) countTaskDay(session, action);
}

void sendQuestAwards(Session& session) {
  // The old record is emptied as it is read, so its awards are not sent again. Tests for nothing
  // left to do are not asked here; only what was marked on the day itself counts.
  DailyQuests quests = std::exchange(session.player.today.questsBefore, {});
  Mail letter{.title = "每日任务", .content = "主公，这是您在上次的每日任务中赢得的奖励，请查收！"};
  for (const DailyQuestInfo& quest : table<DailyQuestInfo>())
    if (!isTaken(quests, quest.id) && isDone(quests, quest.id)) enclose(letter, rewardOf(quest.award));
  if (!letter.attachment.empty()) writeLetter(session, std::move(letter));
}

void tellDailyQuests(Session& session) {
  // Comes first, so that the message already shows the actions it fills in.
  countWhatIsOver(session);
  msg::DailyQuestResMsg quests;
  for (const DailyQuestInfo& info : table<DailyQuestInfo>()) {
    msg::DailyQuest& quest = *quests.add_quests();
    quest.set_questid(info.id);
    // Finished here means that the award has been taken, not just that all parts are done.
    quest.set_isfinish(isTaken(session.player.today.quests, info.id));
    for (const auto& [id, action, times] : PLAN) {
      if (id != info.id) continue;
      msg::DailyAction& part = *quest.add_actions();
      part.set_actionid(action);
      // The count goes on past what is needed, so it is capped: 5 of 3 is told as 3 of 3.
      part.set_nowcount(std::min(session.player.today.quests.done[action], times));
      part.set_needcount(times);
    }
  }
  session.send(quests);
}
