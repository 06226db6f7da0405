// The search for heroes: its face, both cards, one find, the chest, a hero's card and ten finds.

#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

void searchFor(Tour& tour, const char* currency, std::string_view picture) {
  tour.tap(currency);
  tour.pass(1500ms);  // until the card has come
  tour.picture(picture);
}

// Until all finds lie there. Only the first hero is looked at.
void turnCards(Tour& tour) {
  for (bool isFirst = true; !there("btn_quding")(); tour.pass(100ms)) {
    if (!there("lb_texing")()) continue;
    tour.pass(500ms);
    if (isFirst) tour.picture("092-a-hero-appears");
    tour.pass(1500ms);
    if (isFirst) tour.picture("092-card-of-a-hero");
    isFirst = false;
    tour.tap("lb_texing");
  }
}

const TourPart heroSearch(32, [](Tour& tour) {
  tour.playAs("champion");
  tour.visit(HERO_EXTRACT, "btn_annioubutton1", "092-search-for-heroes");
  searchFor(tour, "btn_annioubutton1", "092-search-for-coins");
  tour.tap("lb_txtone");
  tour.waitFor("the chest", there("mov_openBox"));
  turnCards(tour);
  tour.picture("092-one-find");
  tour.tap("btn_guanbibutton");

  searchFor(tour, "btn_annioubutton2", "092-search-for-gold");
  tour.tap("btn_anniohbutton2");
  tour.waitFor("the chest", there("mov_openBox"));
  tour.pass(900ms);
  tour.picture("092-the-chest");
  turnCards(tour);
  tour.picture("092-ten-finds");
  for (const char* button : {"btn_quding", "btn_guanbibutton", "btn_guanbibutton"}) tour.tap(button);
  tour.waitFor("the screen below", [] { return !isOpen(HERO_EXTRACT); });
});

}  // namespace
