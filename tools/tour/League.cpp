// The player's league, as its leader sees it.

#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

const TourPart league(63, [](Tour& tour) {
  tour.comeAs("champion");
  tour.visit(BUND, "btn_huodongbutton", "204-league");
  show(tour, "btn_chengyuanbutton", "204-its-members");
  // A member is tapped by place and not by name, so a new layout of the panel would need new
  // coordinates here and in the tap below.
  tour.tapAt({400, 322});
  tour.pass(300ms);
  tour.picture("204-what-a-member-is-asked");
  tour.tapAt({400, 440});
  show(tour, "btn_shijianbutton", "204-its-log");
  show(tour, "btn_shenhebutton", "204-who-wants-to-join");
  show(tour, "btn_shezhibutton", "204-its-settings");
  // The settings are left by their own button before the panel goes.
  tour.tap("btn_quxiao2button");
  tour.leave(BUND.name);
});

}  // namespace
