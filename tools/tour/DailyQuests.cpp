// The daily quests: of a beginner, begun, done with the chest waiting, and its award taken.

#include "game/ui/Modules.h"
#include "game/welfare/DailyModel.h"
#include "tools/tour/Tour.h"

namespace {

const TourPart daily(45, [](Tour& tour) {
  tour.playAs("traveller");
  tour.visit(DAILY, "lb_text2", "105-quests-of-a-beginner");
  tour.leave(DAILY.name);

  tour.playAs("veteran");
  tour.visit(DAILY, "lb_text2", "105-quests-begun");
  tour.leave(DAILY.name);
  model<DailyModel>().nowQuestId = 2;
  tour.visit(DAILY, "lb_text2", "105-the-longest-quest");
  tour.leave(DAILY.name);

  tour.playAs("champion");
  tour.visit(DAILY, "lb_text2", "105-a-chest-waits");
  tour.tap("img_lingqubx");
  tour.waitFor("the chest", [] { return Tour::the("img_yilingqubx").visible(); });
  tour.pass(1s);
  tour.picture("105-what-was-in-it");
  tour.tap("btn_quedingbutton");
  tour.pass(1s);
  tour.picture("105-an-open-chest");
});

}  // namespace
