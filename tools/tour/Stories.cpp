// How the story is told, the list of its chapters, and who has won at a point of them.

#include "tools/tour/Stories.h"

#include "game/campaign/InstanceEnemyInfoPanel.h"
#include "game/ui/Modules.h"

namespace {

constexpr int FIRST_MAP = 301, POINT = 20002, LATER_POINT = 20010;
constexpr Point SKY{400, 60};

void tapWhenThere(Tour& tour, std::string_view element) {
  tour.waitFor(element, there(element));
  tour.pass(300ms);
  tour.tap(element);
}

void showReports(Tour& tour, int point, std::string_view picture) {
  openEnemyInfoPanel(*model<InstanceDataMotor>().getPointData(point));
  tapWhenThere(tour, "btn_seeFight");
  tour.waitFor("the reports", there("img_zuizaozi"));
  tour.pass(300ms);
  tour.picture(picture);
}

void fightAgain(Tour& tour, int point) {
  openEnemyInfoPanel(*model<InstanceDataMotor>().getPointData(point));
  for (const char* button : {"btn_refight", "btn_kaishizdbutton", "btn_jieguobutton", "btn_quedingbutton"})
    tapWhenThere(tour, button);
  tour.waitFor("the map", [] { return !isOpen(BATTLE); });
}

const TourPart chapters(23, [](Tour& tour) {
  tour.goOnAs("veteran");
  open(STORYLINE_SELECT);
  tour.waitFor("the chapters", there("list_storyline"));
  tour.pass(300ms);
  tour.picture("046-chapters");
  tour.tap("btn_guanbibutton");
});

// Somebody else has won there earlier on the tour.
const TourPart reports(23, [](Tour& tour) {
  open(STORYLINE, FIRST_MAP);
  tour.waitFor("the map", there("btn_open"));
  showReports(tour, LATER_POINT, "047-no-reports");
  tour.tap("btn_guanbibutton");
  fightAgain(tour, POINT);
  showReports(tour, POINT, "048-reports");
  tour.tap("btn_guanzhanbutton");
  tour.waitFor("the fight", there("btn_jieguobutton"));
  tapWhenThere(tour, "btn_jieguobutton");
  tapWhenThere(tour, "btn_quedingbutton");
});

}  // namespace

void hearOut(Tour& tour) {
  constexpr milliseconds STEP = 100ms, PAUSE = 3s;  // in which a new function may open, before the next one
  tour.waitFor("the story", [] { return isOpen(STORY_DIALOGUE) && Tour::find("lb_txt"); });
  for (milliseconds quiet = 0ms; quiet < PAUSE; quiet += STEP) {
    for (; isOpen(STORY_DIALOGUE); quiet = 0ms) tour.tapAt(SKY);
    tour.pass(STEP);
    if (!Tour::find("newFunction")) continue;
    tour.pass(1s);  // it comes, waits for a touch, and flies to its place
    tour.tapAt(SKY);
    tour.pass(2500ms);
    quiet = 0ms;
  }
}
