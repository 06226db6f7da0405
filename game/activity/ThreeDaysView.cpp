// The goals of three days, four a day. What a day's goals ask for is taken in their order.

#include <array>

#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/ThreeDays.h"
#include "game/core/Language.h"
#include "proto/Activities.h"

namespace {

// Turns the goals of three days and their states in ExcitingActivityModel into award rows, for two
// uses: ThreeDaysView gives each day a list of its own, while steps() strings all days together
// for the registration. Both go through stepsOf(), which pairs a day's goals with their states by
// position.
constexpr int DAYS = 3;
constexpr auto ROW = "UIAwardStepNarrow";

std::string coloured(const char* color, const char* word) {
  return std::string("<font color='") + color + "'>" + word + "</font>";
}

std::vector<AwardStep> stepsOf(int day) {
  const ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  const auto states = activities.getThreeDayData(day);
  // Only a Gainable goal at this place gets a take action. With 1 here, a reached goal at place 2
  // says so but can't be taken yet.
  const int next = activities.getDayGainedIndex(day) + 1;
  const std::string number = std::to_string(day);
  std::vector<AwardStep> steps;
  bool isBeyond = false;  // the first goal that is not reached: those say nothing
  for (const ActivityGoal& goal : goalsOfDay(day)) {
    const int place = static_cast<int>(steps.size());
    // Goals without a state are left out, which also keeps the index into states within its range.
    if (place == std::ssize(states)) break;
    // On day 3 the text names one less than the goal holds: 11 is shown as 10, 21 as 20.
    const int asked = day == DAYS ? goal.asked - 1 : goal.asked;  // the star that is to be lit next
    AwardStep& step =
        steps.emplace_back(lang("e_active_threeDays" + number, {{"num", asked}}), getAwardList(goal.award));
    // Rows after the first failed goal keep their text and awards but get no stamp, word or
    // action, whatever their state.
    if (isBeyond) continue;
    switch (states[static_cast<size_t>(place)]) {
      case ThreeDaysType::Gained:
        step.stamp = AwardStep::Stamp::Taken;
        break;
      case ThreeDaysType::Gainable:
        step.word = coloured("#00FF00", "已达成");
        // Both numbers count from 0: the second goal of day 3 is asked for as {2, 1}.
        if (place == next) step.take = takes(Activity::ThreeDays, {day - 1, place});
        break;
      case ThreeDaysType::Failed:
        step.word = coloured("#FFFF00", "未完成");
        isBeyond = true;
    }
  }
  return steps;
}

std::vector<AwardStep> steps() {
  std::vector<AwardStep> all;
  for (int day = 1; day <= DAYS; ++day) std::ranges::move(stepsOf(day), std::back_inserter(all));
  return all;
}

class ThreeDaysView : public View {
  static constexpr auto UI_NAME = "UIThreeDays";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_3);

 public:
  ThreeDaysView() : View(UI_NAME) {
    for (int day = 0; Node * place : {&con_1, &con_2, &con_3}) {
      auto& rows = place->add<AwardSteps>(Size{place->width(), place->height()}, ROW);
      // The day is counted up and copied in the capture, so the three handlers keep 1, 2 and 3. A
      // reference to the loop's variable would dangle once the constructor is done.
      followActivities(rows, [&rows, day = ++day] { rows.show(stepsOf(day)); });
    }
  }
};

const ShowsActivity threeDays({.id = Activity::ThreeDays,
                               .title = "img_sanrimubiao",
                               .layout = "UIThreeDays",
                               .steps = steps,
                               .row = ROW,
                               .make = newView<ThreeDaysView>});

}  // namespace
