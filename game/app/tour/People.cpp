// Who somebody is: the player himself, and another one.

#include "engine/scene/Stage.h"
#include "game/app/Tour.h"
#include "game/player/UserModel.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"

namespace {

// Expects a profile to be opening, and leaves it at the adviser's page. whose goes into the names,
// as in "107-own-heroes".
void turnPages(Tour& tour, const std::string& whose) {
  tour.waitFor("the profile", [] { return Tour::find("btn_BaseInfo") != nullptr; });
  tour.pass(500ms);
  tour.picture("107-" + whose + "-profile");
  for (const auto& [tab, page] : {std::pair("btn_wujiangInfo", "-heroes"), std::pair("btn_tianshu", "-book"),
                                  std::pair("btn_junshi", "-adviser")}) {
    tour.tap(*mainView().popLayer.find(tab));  // buttons of the main screen are called so too
    tour.pass(300ms);
    tour.picture("107-" + whose + page);
  }
}

void holdFinger(Tour& tour, std::string_view on, std::string_view picture) {
  // In the stage's coordinates, which touch works with.
  const Point at = Tour::find(on)->bounds(stage()).center();
  // The finger stays down while the picture is taken, because the hint belongs to the touch. It is
  // lifted at the same point, so no touch is left over for the next step.
  stage().touch(0, Phase::Began, at);
  tour.pass(100ms);
  tour.picture(picture);
  stage().touch(0, Phase::Ended, at);
}

const TourPart people(46, [](Tour& tour) {
  tour.playAs("veteran");
  // Kept now, since after comeAs the user is the champion.
  const int64_t other = user().userId;
  tour.comeAs("champion");
  tour.tap("img_touxiangkuang");
  turnPages(tour, "own");
  tour.tap("btn_close");
  open(ROLEINFO, other);
  turnPages(tour, "somebodys");
  // Back from the adviser's page to the heroes, where the icons are.
  tour.tap("btn_wujiangInfo");
  holdFinger(tour, "img_heroIcon", "107-what-a-hero-is-worth");
  holdFinger(tour, "img_faBao", "107-what-he-wears");
  tour.tap("btn_close");
});

}  // namespace
