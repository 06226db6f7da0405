// Four gifts for the levels that the adviser reaches.

#include "game/activity/ActivityPage.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/core/Language.h"
#include "proto/Activities.h"

namespace {

// Turns the adviser's level into the award rows of the AdviserGifts page and registers that page.
// The level is read anew on each call, and a missing adviser counts as level 0, so steps() also
// works before the server has told of him.
std::vector<AwardStep> steps() {
  const auto& adviser = model<ArmyAdviserModel>().adviser;
  return stepsInOrder(Activity::AdviserGifts, "20131006commanderaward", adviser ? adviser->level : 0,
                      [](int step, int) { return lang("e_tips_armyAdviser_" + std::to_string(step)); });
}

const ShowsActivity adviserGifts({.id = Activity::AdviserGifts,
                                  .title = "img_jszzzi",
                                  .layout = "UIExcitingActiveTeacher",
                                  .steps = steps,
                                  .row = "UIAwardStepHigh",
                                  .replaces = {"btn_", "img_"}});

}  // namespace
