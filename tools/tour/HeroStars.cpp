// The star screen: of a player without heroes who could rise, in the middle of the game with a level and a
// star more, and at the top.

#include "engine/controls/Label.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

const TourPart heroStars(33, [](Tour& tour) {
  tour.playAs("unlucky");
  tour.visit(HERO_UP_STAR, "con_HeroInfo", "093-nobody-who-could-rise");

  tour.playAs("veteran");
  tour.visit(HERO_UP_STAR, "con_HeroInfo", "093-a-hero-in-training");
  const auto souls = [] { return dynamic_cast<Label&>(Tour::the("lb_TrianNumber")).text(); };
  const std::string before = souls();
  tour.tap("btn_heroTrian");
  tour.waitFor("the next level", [&] { return souls() != before; });
  tour.pass(200ms);
  tour.picture("093-a-level-more");
  constexpr auto READY = "#3";  // at the end of his first stage
  tour.tap(Tour::the(READY, Tour::the("con_HeroItem")));
  tour.pass(300ms);
  tour.picture("093-ready-for-a-star");
  tour.tap("btn_upStar");
  tour.waitFor("the star", [] { return !Tour::the("btn_upStar").visible(); });
  tour.pass(600ms);
  tour.picture("093-he-shines");
  tour.pass(700ms);
  tour.picture("093-and-the-star-falls");
  tour.pass(1s);
  tour.picture("093-into-its-place");

  tour.playAs("champion");
  tour.visit(HERO_UP_STAR, "con_HeroInfo", "093-at-the-top");
});

}  // namespace
