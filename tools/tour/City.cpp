// The city: asleep, at work and ready, its far corners, what its buildings make, and the first lesson there.

#include "engine/scene/Stage.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "tools/tour/Tour.h"

namespace {

void comeHome(Tour& tour, std::string_view picture) {
  open(HOME);
  // A building stands for the whole city here: once it can be found, the city is there, and the
  // second after it lets everything settle.
  tour.waitFor("the city", there("img_JZ_FuDi"));
  tour.pass(1s);
  tour.picture(picture);
}

// The sign is an element that belongs to the panel, so finding it proves that the tap has opened
// the right one.
void showPanel(Tour& tour, std::string_view building, std::string_view sign, std::string_view picture) {
  tour.tap(building);
  tour.waitFor("its panel", there(sign));
  tour.pass(300ms);
  tour.picture(picture);
}

const TourPart beginner(43, [](Tour& tour) {
  tour.comeAs("besieger");
  // The lesson is put into the guide before the city opens, so that it is already under way on
  // arrival.
  model<GuideModel>().setGuidArr({{.questId = GuidActionId::VisitHome, .actionId = GuidActionId::VisitHome}});
  model<GuideModel>().currentGuidId = GuidActionId::VisitHome;
  comeHome(tour, "103-first-time-at-home");
  showPanel(tour, "img_JZ_TieJiangPu", "con_products", "103-first-production");
  // An empty list ends the lesson, so that it does not point at things in what follows.
  model<GuideModel>().setGuidArr({});
});

const TourPart champion(43, [](Tour& tour) {
  tour.comeAs("champion");
  comeHome(tour, "103-city");
  // The city follows the finger: dragging to the right and down brings its west and north into
  // view. The drags build on one another, so the buildings tapped later are in reach only in this
  // order.
  tour.drag({300, 200}, {700, 330});
  tour.picture("103-its-west");
  tour.drag({400, 350}, {400, 130});
  tour.picture("103-its-fields");
  showPanel(tour, "img_JZ_NongTian", "img_jindutiao", "103-farm");
  // The panel has to go first, or the next drag would fall on it instead of the city.
  tour.tap("btn_guanbibutton");
  tour.drag({700, 300}, {200, 300});
  tour.picture("103-its-south");
  showPanel(tour, "img_JZ_DaoGuang", "img_jindutiao", "103-temple-at-work");
  tour.tap("btn_guanbibutton");
  tour.drag({400, 160}, {400, 380});
  tour.picture("103-its-north");
});

}  // namespace
