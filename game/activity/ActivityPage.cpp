#include "game/activity/ActivityPage.h"

#include <algorithm>
#include <map>

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/core/Cell.h"
#include "game/core/Countdowns.h"
#include "game/ui/Badges.h"

namespace {

// Made when the first page registers, which may be before anything in this file.
auto& pages() {
  static std::map<int, ActivityPage> all;
  return all;
}

class StepsPage : public View {
 public:
  explicit StepsPage(const ActivityPage& page) : View(page.layout) {
    Node& place = element<Node>("con_1");
    auto& rows = place.add<AwardSteps>(place.size(), page.row);
    followActivities(*this, [&rows, steps = page.steps] { rows.show(steps()); });
  }
};

// Whether it is one of them, with or without a number: "btn_get" also means btn_get1 to btn_get7.
bool isOneOf(const std::vector<std::string_view>& names, std::string_view element) {
  return std::ranges::count(names, element.substr(0, element.find_last_not_of("0123456789") + 1)) > 0;
}

}  // namespace

ShowsActivity::ShowsActivity(const ActivityPage& page) { pages()[page.id] = page; }

const ActivityPage* pageOf(int activeID) {
  const auto page = pages().find(activeID);
  return page == pages().end() ? nullptr : &page->second;
}

std::unique_ptr<Node> makePage(const ActivityPage& page) {
  std::unique_ptr<Node> made = page.make ? page.make() : std::make_unique<StepsPage>(page);
  for (int i = made->children(); i-- > 0;)
    if (isOneOf(page.replaces, made->child(i).name())) made->child(i).remove();
  return made;
}

// Whatever an activity asks for asks for the mark of the main screen too. What is left of its time nobody
// tells.
void followActivities(Node& follower, std::function<void()> refresh) {
  refresh();
  follower.on<TimeUpdate>([refresh](auto&) { refresh(); });
  follower.on<RefreshBadge>([refresh](const RefreshBadge& change) {
    if (change.module == EXCITING_ACTIVITY.name) refresh();
  });
}

std::vector<ActivityGoal> goalsOf(const char* row) {
  std::vector<ActivityGoal> goals;
  const ActiveParamInfo* info = table<ActiveParamInfo>().find(row);
  for (size_t i = 0; info && i < info->values.size(); ++i)  // some tables name no award
    goals.push_back({Cell(info->values[i]), i < info->counts.size() ? int{Cell(info->counts[i])} : 0});
  return goals;
}

std::vector<AwardStep> stepsInOrder(int activity, const char* row, int reached,
                                    const std::function<std::string(int step, int asked)>& task) {
  const int taken = model<ExcitingActivityModel>().stateOf(activity).taken();
  std::vector<AwardStep> steps;
  for (const ActivityGoal& goal : goalsOf(row)) {
    const int number = static_cast<int>(steps.size()) + 1;
    AwardStep& step = steps.emplace_back(task(number, goal.asked), getAwardList(goal.award));
    if (number <= taken) step.stamp = AwardStep::Stamp::Taken;
    if (number == taken + 1 && reached >= goal.asked) step.take = takes(activity, {number});
  }
  return steps;
}

std::function<void()> takes(int activity, std::vector<int> which) {
  return [claim = TakeActivityAward{activity, std::move(which)}] { ask(claim); };
}
