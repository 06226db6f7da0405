// What there is for a good word about the game.

#include "game/activity/ActivityPage.h"
#include "game/core/Language.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Activities.h"

namespace {

class ScoreView : public View {
 public:
  ScoreView() : View("UIExcitingActiveScore") {
    constexpr int THINGS = 9;
    // The layout's img_1 to img_9 and the texts e_active_score1 to e_active_score9 belong together
    // by number. The elements are looked up by a name built here, so a new thing needs its
    // picture, its text and a higher THINGS.
    for (int thing = 1; thing <= THINGS; ++thing) {
      const std::string number = std::to_string(thing);
      toolTip(element<Node>(("img_" + number).c_str()), tip<TxtTip>(lang("e_active_score" + number)));
    }
  }
};

const ShowsActivity score({.id = Activity::Score,
                           .title = "img_qijinqichu",
                           .layout = "UIExcitingActiveScore",
                           .make = newView<ScoreView>});

}  // namespace
