// The campaign's maps: how they stand at the start, in between and when they are done, and who is met there.

#include "game/campaign/InstanceEnemyInfoPanel.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

void show(Tour& tour, int map) {
  open(STORYLINE, map);
  tour.waitFor("the map", there("btn_open"));
  tour.pass(1500ms);
}

void meet(Tour& tour, const InstancePointData& point, std::string_view picture) {
  openEnemyInfoPanel(point);
  tour.pass(300ms);
  tour.picture(picture);
  tour.tap("btn_guanbibutton");
  tour.pass(100ms);
}

const TourPart maps(22, [](Tour& tour) {
  tour.playAs("veteran");
  const InstanceDataMotor& motor = model<InstanceDataMotor>();
  show(tour, 301);
  tour.picture("040-finished-map");
  show(tour, 304);
  tour.picture("041-map-half-open");
  const auto& points = motor.pointsData();
  const InstancePointData &now = *motor.getPointData(motor.currentPointId), &last = points.back();
  meet(tour, now, "042-enemy-to-attack");
  meet(tour, points.front(), "043-enemy-to-fight-again");
  meet(tour, last, "044-enemy-to-look-at");
  InstancePointData locked = last;
  locked.unlockLevel = 99;
  meet(tour, locked, "045-enemy-for-another-day");
});

}  // namespace
