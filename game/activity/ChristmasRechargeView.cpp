// What comes back of all the gold that is bought in the first days of a month.

#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Language.h"
#include "proto/Activities.h"
#include "proto/HolidayRecharge.h"

namespace {

// Builds one row for each tier, in the order of HOLIDAY_TIERS, which must match the order of the
// states that the server sends.
std::vector<AwardStep> steps() {
  enum { Waits = 1, Taken = 2 };
  const auto states = model<ExcitingActivityModel>().getChrisAwardGainArr();
  std::vector<AwardStep> steps;
  for (int row = 0; const HolidayTier& tier : HOLIDAY_TIERS) {
    AwardStep& step =
        steps.emplace_back(lang("e_active_recharge7", {{"total", tier.bought}, {"returned", tier.returned}}));
    // There are seven states and the index is not checked, so HOLIDAY_TIERS may have at most seven
    // tiers. A state that is neither 1 nor 2 leaves the row without button or stamp.
    const int state = states[static_cast<size_t>(row)];
    // The row is sent counted from 0, unlike in stepsInOrder, where the first step is 1.
    if (state == Waits) step.take = takes(Activity::HolidayRecharge, {row});
    if (state == Taken) step.stamp = AwardStep::Stamp::Taken;
    ++row;
  }
  return steps;
}

const ShowsActivity holidayRecharge({.id = Activity::HolidayRecharge,
                                     .title = "img_leijcz",
                                     .layout = "UIChristmasRecharge",
                                     .steps = steps,
                                     .row = "UIAwardStepLine"});

}  // namespace
