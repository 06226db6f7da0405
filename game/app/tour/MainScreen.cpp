// The main screen: folded, with all its functions and marks, one that opens, and the panels that it leads to.

#include "engine/scene/Stage.h"
#include "game/app/Tour.h"
#include "game/main/MainButtons.h"
#include "game/main/OnHookManage.h"
#include "game/main/SystemNews.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"

namespace {

// Closes the panel again and gives it a moment to go. Otherwise the wait for the next panel could
// be met by the closing button of this one.
void showPanel(Tour& tour, const Module<>& panel, std::string_view picture) {
  open(panel);
  tour.waitFor("the panel", [] { return Tour::find("btn_guanbibutton") != nullptr; });
  tour.pass(800ms);
  tour.picture(picture);
  tour.tap("btn_guanbibutton");
  tour.pass(100ms);
}

void openFunction(Tour& tour, int id, std::string_view picture) {
  // The id is a parameter and not a capture: the coroutine keeps its parameters, while the
  // captures would be gone with the lambda at the end of this line.
  play(stage(), [](int id) -> Sequence { co_await announced(*table<MainIconButtonInfo>().find(id)); }(id));
  tour.pass(900ms);
  tour.picture(picture);
  // A tap into the middle sends the announcement on its way, and the time after it lets the
  // movement end before the next one.
  tour.tapAt({400, 300});
  tour.pass(2500ms);
}

const TourPart mainScreen(24, [](Tour& tour) {
  tour.playAs("veteran");
  open(HOME);
  tour.waitFor("the city", [] { return Tour::find("con_upIcon") != nullptr; });
  tour.pass(2s);
  tour.picture("60-main-screen-folded");
  tour.tap("btn_open");
  tour.pass(500ms);
  tour.picture("61-main-screen");
  openFunction(tour, 3, "62-a-function-opens");
  openFunction(tour, 35, "63-one-for-the-helper");

  // As though the training had begun 1'000'000 ms ago, which is 16 minutes and 40 seconds, so
  // there is something to show.
  emit(IdleTraining{serverTime() - 1'000'000});
  tour.pass(200ms);
  tour.picture("64-training");
  model<OnHookManage>().end();
  tour.pass(300ms);
  tour.picture("65-what-it-brought");

  showPanel(tour, HELPER, "66-helper");
  showPanel(tour, GAMEWJFA, "67-preview");
  showPanel(tour, REPUTATION, "68-reputation");
});

}  // namespace
