// The soul screen: as a beginner finds it, a training from its first ball to the souls that it brings, and
// both side panels.

#include "engine/scene/Stage.h"
#include "game/hero/HeroSoulModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

// Unlike there(), which is content with a node that exists, this also asks that the node is shown,
// so an element kept hidden in the screen does not end the wait early. The name is held as a view;
// the text behind it must outlive the predicate, as a literal does.
auto sees(std::string_view element) {
  return [element] {
    const Node* node = Tour::find(element);
    return node && node->shown();
  };
}

void openSouls(Tour& tour, std::string_view picture) {
  open(HEROSOUL);
  tour.waitFor("the soul screen", sees("btn_recruit"));
  tour.pass(500ms);
  tour.picture(picture);
}

// Needs the soul screen open with btn_purple on it, and ends when that button is shown again, so
// exchange() can follow directly.
void train(Tour& tour) {
  tour.tap("btn_purple");
  tour.waitFor("the balls", sees("btn_continue"));
  tour.pass(300ms);
  tour.picture("091-balls-of-souls");
  tour.tap("btn_continue");
  // The model is asked here, as no new element marks this moment: filled cookDataArr starts the
  // growth, and emptied soulArr below ends it.
  tour.waitFor("their growth", [] { return !model<HeroSoulModel>().cookDataArr.empty(); });
  tour.pass(300ms);
  tour.picture("091-they-grow");
  tour.pass(1s);
  tour.picture("091-or-burst");
  tour.pass(1s);
  tour.tap("btn_gain");
  tour.waitFor("their way", [] { return model<HeroSoulModel>().soulArr.empty(); });
  tour.pass(250ms);
  tour.picture("091-on-their-way");
  tour.waitFor("the next training", sees("btn_purple"));
  tour.pass(300ms);
  tour.picture("091-and-gained");
}

int64_t blueSouls() { return user().blueSoul; }

void exchange(Tour& tour) {
  tour.tap("btn_exchange");
  tour.pass(300ms);
  tour.picture("091-souls-for-souls");
  // Read before the tap: once the answer has come, the count would already be lower and the wait
  // below could not see it fall.
  const int64_t had = blueSouls();
  // The search is confined to the parent of lb_orange, which picks the button beside that label.
  tour.tap(Tour::the("btn_exchange", *Tour::the("lb_orange").parent()));  // the screen has one too
  tour.waitFor("the purple souls", [had] { return blueSouls() < had; });
  tour.pass(300ms);
  tour.picture("091-exchanged");
  tour.tap("btn_cancel");
  tour.pass(100ms);
}

const TourPart soulScreen(31, [](Tour& tour) {
  tour.playAs("traveller");
  openSouls(tour, "091-souls-of-a-beginner");
  tour.leave(HEROSOUL.name);
  tour.playAs("veteran");
  openSouls(tour, "091-souls");
  train(tour);
  exchange(tour);
  tour.tap("btn_batchCollect");
  tour.pass(300ms);
  tour.picture("091-many-trainings-at-once");
  tour.tap("btn_close");
  tour.pass(100ms);
  tour.leave(HEROSOUL.name);
});

}  // namespace
