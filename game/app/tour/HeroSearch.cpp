// The search for heroes: its face, both cards, the chest, one find, a hero's card and ten finds.

#include "game/app/Tour.h"
#include "game/ui/Modules.h"

namespace {

// Makes a condition for waitFor, or for asking at once with a second pair of brackets. It holds a
// view of the name and no copy, so the text has to outlive it, as literals do.
auto there(std::string_view element) {
  return [element] { return Tour::find(element) != nullptr; };
}

const TourPart heroSearch(32, [](Tour& tour) {
  tour.playAs("champion");
  open(HERO_EXTRACT);
  tour.waitFor("the search", there("btn_annioubutton1"));
  tour.pass(1s);
  tour.picture("92-search-for-heroes");
  tour.tap("btn_annioubutton1");
  tour.pass(1500ms);
  tour.picture("92-search-for-coins");
  tour.tap("btn_guanbibutton");
  tour.tap("btn_annioubutton2");
  tour.pass(1500ms);
  tour.picture("92-search-for-gold");

  tour.tap("btn_anniohbutton2");
  tour.waitFor("the chest", there("mov_openBox"));
  tour.pass(900ms);
  tour.picture("92-the-chest");
  // Looks every 100 ms until the list of finds is there. A hero's card on the way is tapped to go
  // on, and just the first is pictured, 400 ms after it is seen and again when it has settled.
  for (bool isFirst = true; !there("btn_quding")(); tour.pass(100ms)) {
    if (!there("lb_texing")()) continue;
    tour.pass(isFirst ? 400ms : 1500ms);
    if (isFirst) tour.picture("92-a-hero-appears");
    tour.pass(1500ms);
    if (isFirst) tour.picture("92-card-of-a-hero");
    isFirst = false;
    tour.tap("lb_texing");
  }
  tour.picture("92-ten-finds");
  tour.tap("btn_quding");
  // Two taps, as the card and the search below it have a closing button of the same name.
  tour.tap("btn_guanbibutton");
  tour.tap("btn_guanbibutton");
});

}  // namespace
