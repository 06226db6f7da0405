/*
 * Keeps the player's tutorial tasks: they are handed out, counted, shown when possible or
 * finished, and erased when the award is taken. Each GuideStep puts its tests into one shared map,
 * and these decide what tasksToTell lets through. Counting changes only the player; the client
 * hears of it when followGuide finds that the list differs from session.tasksTold.
 */
#include "server/guide/Guide.h"

#include <algorithm>

#include "game/guide/GuidInfo.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

struct Rule {
  GuideStep::Test isPossible, isDone;
};

// Made when the first step registers, which may be before anything in this file.
std::map<int, Rule>& rules() {
  static std::map<int, Rule> all;
  return all;
}

int stepsOf(int task) { return table<GuidInfo>().find(task)->count; }

bool isFinished(const GuideTask& task) { return task.steps >= stepsOf(task.id); }

// A task without a registered rule counts as impossible and stays hidden unless it is finished.
bool isPossible(Player& player, const GuideTask& task) {
  const auto rule = rules().find(task.id);
  return rule != rules().end() && rule->second.isPossible(player);
}

void recogniseWhatIsDone(Player& player) {
  for (GuideTask& task : player.tasks) {
    const auto rule = rules().find(task.id);
    const bool isDone = rule != rules().end() && rule->second.isDone && rule->second.isDone(player);
    if (isDone) task.steps = stepsOf(task.id);
  }
}

std::vector<GuideTask> tasksToTell(Player& player) {
  // This has to come before the filter, which reads the steps that it fills in.
  recogniseWhatIsDone(player);
  std::vector<GuideTask> tasks;
  for (const GuideTask& task : player.tasks)
    if (isFinished(task) || isPossible(player, task)) tasks.push_back(task);
  return tasks;
}

const AnswersAsk takeAward(Ask::TakeGuideAward, [](Session& session, const msg::IntReqMsg& ask) {
  std::vector<GuideTask>& tasks = session.player.tasks;
  const auto task = std::ranges::find(tasks, numberOf(ask, 0), &GuideTask::id);
  if (task == tasks.end() || !isFinished(*task)) return session.refuse();
  // Read before the erase, which invalidates the iterator.
  const int award = table<GuidInfo>().find(task->id)->awardId;
  tasks.erase(task);
  give(session, rewardOf(award));  // the panel has told already what it brings
});

// Nothing else happens on the way back, so the client has to tell.
const AnswersAsk isBack(Ask::GuideStepDone, [](Session& session, const msg::IntReqMsg& ask) {
  if (numberOf(ask, 0) != GuidActionId::BackToCampaign) return session.refuse();
  countGuideStep(session, GuidActionId::BackToCampaign);
});

// First there is something to do at home.
const GuideStep back{GuidActionId::BackToCampaign, [](Player& player) {
                       const auto visit =
                           std::ranges::find(player.tasks, GuidActionId::VisitHome, &GuideTask::id);
                       // A missing visit counts as done, because taking its award erases the task.
                       return visit == player.tasks.end() || isFinished(*visit);
                     }};

}  // namespace

GuideStep::GuideStep(int task, Test isPossible, Test isDone) {
  rules()[task] = {std::move(isPossible), std::move(isDone)};
}

void countGuideStep(Session& session, int task) {
  // Steps stop at the count of the row, and a task that the player does not hold is not counted,
  // so what he did earlier needs an isDone test.
  for (GuideTask& known : session.player.tasks)
    if (known.id == task && !isFinished(known)) ++known.steps;
}

void handOut(Session& session, const std::vector<int>& tasks) {
  if (tasks.empty()) return;
  handOut(session.player, tasks);
  tellGuide(session);
}

void handOut(Player& player, const std::vector<int>& tasks) {
  for (const int task : tasks) {
    // The lessons outlive the tasks: takeAward erases only from player.tasks, so a task whose
    // award was taken is still found here and does not come again.
    if (std::ranges::count(player.campaign.lessons, task)) continue;
    player.campaign.lessons.push_back(task);
    player.tasks.push_back({.id = task});
  }
}

void tellGuide(Session& session) {
  // Remembered as the state that followGuide compares with; without it the same list would be sent
  // again and again.
  session.tasksTold = tasksToTell(session.player);
  msg::GuideResMsg tasks;
  for (const GuideTask& task : session.tasksTold) {
    msg::Quest& told = *tasks.add_quests();
    told.set_questid(task.id);
    told.set_actionid(task.id);
    told.set_nowcount(task.steps);
  }
  session.send(tasks);
}

void followGuide(Session& session) {
  if (tasksToTell(session.player) != session.tasksTold) session.act("guide", [&] { tellGuide(session); });
}
