// Who somebody is: the player himself, and another one.

#include "engine/scene/Stage.h"
#include "game/player/UserModel.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

// The caller opens the profile first and closes it afterwards: this leaves it open on the last
// page, the adviser's.
void turnPages(Tour& tour, const std::string& whose) {
  tour.waitFor("the profile", there("btn_BaseInfo"));
  tour.pass(500ms);
  tour.picture("107-" + whose + "-profile");
  for (const auto& [tab, page] : {std::pair("btn_wujiangInfo", "-heroes"), std::pair("btn_tianshu", "-book"),
                                  std::pair("btn_junshi", "-adviser")}) {
    tour.tap(Tour::the(tab, mainView().popLayer));  // buttons of the main screen are called so too
    tour.pass(300ms);
    tour.picture("107-" + whose + page);
  }
}

const TourPart people(46, [](Tour& tour) {
  tour.playAs("veteran");
  // Has to be read before the champion comes, because user() then tells of him and the veteran's
  // profile could no longer be asked for.
  const int64_t other = user().userId;
  tour.comeAs("champion");
  tour.tap("img_touxiangkuang");
  turnPages(tour, "own");
  tour.tap("btn_close");
  open(ROLEINFO, other);
  turnPages(tour, "somebodys");
  // The pages were left at the adviser, so the heroes have to be brought back before one can be
  // held.
  tour.tap("btn_wujiangInfo");
  tour.hold(middleOf("img_heroIcon"), "107-what-a-hero-is-worth");
  tour.hold(middleOf("img_faBao"), "107-what-he-wears");
  tour.tap("btn_close");
});

}  // namespace
