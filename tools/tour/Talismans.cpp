// The talismans: heroes without one, with an empty and a full one, both bags, what lights up under a finger,
// and what is asked before a gem is taken apart.

#include "engine/scene/Stage.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "tools/tour/Tour.h"

namespace {

// The name of the picture also tells waitFor() what to report if the panel does not come. Leaves
// the panel open; the caller closes it.
void openFor(Tour& tour, int heroId, std::string_view picture) {
  open(HUFU, heroId);
  tour.waitFor(picture, there("con_heroTalisman"));
  tour.pass(1s);
  tour.picture(picture);
}

// A point 36 in and 36 down from the corner of the bag, in stage coordinates as touches need them:
// a bag at (500, 100) gives (536, 136).
Point firstCellOfBag() {
  const Rect bag = Tour::the("con_bag").bounds(stage());
  return {bag.x + 36, bag.y + 36};
}

const TourPart talismans(38, [](Tour& tour) {
  // Ids of heroes in the prepared champion's game; the pictures are right as long as these two
  // stay without a talisman and with an empty one.
  constexpr int WITHOUT = 5, EMPTY = 520;
  tour.comeAs("champion");
  openFor(tour, WITHOUT, "098-a-hero-without-a-talisman");
  tour.leave(HUFU.name);
  openFor(tour, EMPTY, "098-an-empty-talisman");
  tour.tap(Tour::the("btn_talisman", Tour::the("con_hufu")));
  tour.picture("098-the-bag-of-talismans");
  // carry() lets go away from the target, so the talisman is pictured over it without being put
  // there.
  tour.carry(firstCellOfBag(), middleOf("con_heroTalisman"), "098-a-talisman-on-the-finger");
  tour.leave(HUFU.name);

  openFor(tour, ROLE_HERO, "098-a-full-talisman");
  tour.hold(middleOf("2"), "098-a-gem-and-its-tip");
  tour.picture("098-the-gem-to-train");
  // Halfway between the elements "1" and "5": for (100, 200) and (300, 240) that is (200, 220).
  tour.hold((middleOf("1") + middleOf("5")) * 0.5f, "098-a-talisman-and-its-tip");
  tour.carry(firstCellOfBag(), middleOf("btn_factory"), "098-a-gem-over-the-furnace");
  // Unlike the carry() before it, this drag ends on the furnace, which brings up the panel for the
  // next picture.
  tour.drag((middleOf("1") + middleOf("5")) * 0.5f, middleOf("btn_factory"));
  tour.pass(500ms);
  tour.picture("098-how-a-full-talisman-is-taken-apart");
  tour.tap("btn_close");
  tour.pass(500ms);
  tour.drag(middleOf("2"), middleOf("con_bag"));
  tour.pass(500ms);
  tour.picture("098-before-a-gem-comes-off");
  removeAlert();
  tour.pass(500ms);
  tour.leave(HUFU.name);
});

const TourPart lessons(38, [](Tour& tour) {
  // The guide is set before the panel opens, so that the panel finds its lesson. Each call has to
  // be followed by leave() before the next one.
  const auto teach = [&](int task, std::string_view picture) {
    model<GuideModel>().setGuidArr({{.questId = 1, .actionId = task}});
    openFor(tour, ROLE_HERO, picture);
  };
  tour.comeAs("veteran");
  teach(GuidActionId::WearTalisman, "098-a-lesson");
  tour.pass(5s);
  tour.picture("098-and-its-second-step");
  tour.leave(HUFU.name);
  teach(GuidActionId::SetGems, "098-a-lesson-with-gems");
  tour.leave(HUFU.name);
  teach(GuidActionId::TrainGem, "098-a-lesson-in-training");
  tour.tap("1");
  tour.pass(300ms);
  tour.picture("098-which-leads-on");
  tour.leave(HUFU.name);
});

}  // namespace
