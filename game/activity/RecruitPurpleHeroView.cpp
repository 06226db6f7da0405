// Souls for whoever wins heroes in his first days. Each of the three tasks has a time of its own.

#include <algorithm>

#include "engine/platform/Time.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "proto/Activities.h"

namespace {

struct Task {
  int days;
  int texts[4];  // "e_active_recruit…", of which the second tells whom and the last what for
};
// A task's place, counted from 1, is the number by which the server knows it, and it also picks
// its goal in the table. New tasks belong at the end.
constexpr Task TASKS[] = {{1, {1, 4, 7, 9}}, {3, {2, 5, 8, 10}}, {7, {3, 6, 8, 11}}};

std::string textOf(const Task& task) {
  const auto run = [&](int place) { return lang("e_active_recruit" + std::to_string(task.texts[place])); };
  return run(0) + "<font color='#b62cc5'>" + run(1) + "</font>" + run(2) + "<font color='#fb8604'>" + run(3) +
         "</font>";
}

// The time runs from the activity's `timelong`, or from 0 if the activity isn't known, for the
// task's days. Hours are rounded up, so two and a half are shown as 3 and the last minute as 1; at
// exactly 0 the task has expired.
void showTimeLeft(AwardStep& step, const Task& task) {
  const ActiveInfo* info = model<ExcitingActivityModel>().activeInfoHash.find(Activity::Recruit);
  const int64_t left = (info ? info->timelong : 0) + task.days * 24 * HOUR - serverTime();
  if (left > 0)
    step.word = "剩余" + std::to_string((left + HOUR - 1) / HOUR) + "小时";
  else
    step.stamp = AwardStep::Stamp::Expired;
}

std::vector<AwardStep> steps() {
  const ActiveVo state = model<ExcitingActivityModel>().stateOf(Activity::Recruit);
  const std::vector<int> taken = Cell(state.param(0)), waiting = Cell(state.param(1));
  const std::vector<ActivityGoal> goals = goalsOf("20131002recruit");
  std::vector<AwardStep> steps;
  for (const Task& task : TASKS) {
    // The reference holds only until the next emplace_back, which may move the vector, so the step
    // has to be finished within this round.
    AwardStep& step = steps.emplace_back(textOf(task));
    const int number = static_cast<int>(steps.size());
    if (steps.size() <= goals.size()) step.awards = getAwardList(goals[steps.size() - 1].award);
    // The order decides: taken comes before waiting, and the time counts only for a task that is
    // neither. So an award that waits can still be taken after its days are over.
    if (std::ranges::count(taken, number))
      step.stamp = AwardStep::Stamp::Taken;
    else if (std::ranges::count(waiting, number))
      step.take = takes(Activity::Recruit, {number});
    else
      showTimeLeft(step, task);
  }
  return steps;
}

const ShowsActivity recruits({.id = Activity::Recruit,
                              .title = "img_zxnszi",
                              .layout = "UIExcitingActiveRecruit",
                              .steps = steps,
                              .row = "UIAwardStepHigh",
                              .replaces = {"lb_txt", "btn_", "img_", "lb_date"}});

}  // namespace
