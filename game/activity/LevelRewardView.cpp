// Seven gifts for the levels that the player reaches.

#include "game/activity/ActivityPage.h"
#include "game/core/Language.h"
#include "game/player/UserModel.h"
#include "proto/Activities.h"

namespace {

// Each step's text needs just the level, so the callback leaves its first argument unnamed. The
// player's level is read anew on each call.
std::vector<AwardStep> steps() {
  return stepsInOrder(Activity::LevelGifts, "20131004levelaward", user().level, [](int, int level) {
    return lang("e_active_level1", {{"level", level}});
  });
}

// This hands over the function, not its result, so nothing reads the player while this constant is
// being set up.
const ShowsActivity levelGifts({.id = Activity::LevelGifts,
                                .title = "img_djlbzi",
                                .layout = "UIExcitingActiveLevel",
                                .steps = steps,
                                .replaces = {"lb_level", "lb_money", "lb_shengwang", "lb_food", "btn_get",
                                             "img_"}});

}  // namespace
