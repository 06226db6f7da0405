// What battle souls are spent on: the stars of the heavenly book, and then the war souls. A beginner's, in
// the middle, while something is gained, and at the top.

#include "game/app/Tour.h"
#include "game/growth/BookModel.h"
#include "game/growth/DanceSoulModel.h"
#include "game/guide/GuidActionId.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Modules.h"

namespace {

void comeAs(Tour& tour, const std::string& player) {
  tour.playAs(player);
  tour.pass(50s);  // until the news are over
}

// The button is the sign that the module's screen has been built, so it has to be one that the
// screen below lacks. The picture's name also tells what is being waited for. The second after
// that lets the screen settle.
void visit(Tour& tour, const Module<>& module, const char* button, std::string_view picture) {
  open(module);
  tour.waitFor(picture, [button] { return Tour::find(button) != nullptr; });
  tour.pass(1s);
  tour.picture(picture);
}

// Waits until the module is closed, because the next step looks up buttons by name and could meet
// those of a screen that is still there.
void leave(Tour& tour, const Module<>& module) {
  tour.tap("btn_guanbibutton");
  tour.waitFor("the screen below", [&] { return !isOpen(module); });
}

// ---- The book

void lightStar(Tour& tour) {
  // Noted before the tap, as the model moves on when the star is lit, and the wait compares the
  // two.
  const int star = model<BookModel>().currentNowId;
  tour.tap("btn_jihuobutton");
  tour.waitFor("the star's light", [star] { return model<BookModel>().currentNowId > star; });
}

const TourPart book(34, [](Tour& tour) {
  comeAs(tour, "traveller");
  // Set before the book opens, so that the screen finds this step of the guide already in place.
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::LightBookStar}});
  visit(tour, BOOK, "btn_jihuobutton", "94-the-first-stars");
  tour.tap("btn_tianshuzlbutton");
  tour.pass(1s);
  tour.picture("94-the-four-books");
  tour.tap("btn_qinglongbutton");
  // Lights what is missing up to star 7: starting at 5, and with the number rising by one each
  // time, it lights 5, 6 and 7. From 8 on it does nothing.
  for (int star = model<BookModel>().currentNowId; star <= 7; ++star) lightStar(tour);
  tour.pass(2s);
  tour.picture("94-a-star-teaches-a-skill");
  tour.tap("btn_chabutton");
  leave(tour, BOOK);

  comeAs(tour, "veteran");
  visit(tour, BOOK, "btn_jihuobutton", "94-a-book-half-read");
  lightStar(tour);
  // Two moments of one movement, 600 and 1200 ms after the star's number has changed, with no tap
  // in between.
  for (const char* moment : {"94-a-star-falls", "94-and-bursts-into-light"}) {
    tour.pass(600ms);
    tour.picture(moment);
  }
  tour.pass(2s);
  tour.tap("btn_youjtbutton");
  tour.picture("94-what-is-still-to-come");
  leave(tour, BOOK);

  comeAs(tour, "champion");
  visit(tour, BOOK, "btn_jihuobutton", "94-all-stars-shine");
  leave(tour, BOOK);
});

// ---- The war souls

// When many of them gain at once, no ball flies.
void cultivateUntilOneFlies(Tour& tour) {
  // What the last tap led to. A Result without a flight means another try; a Flight ends the loop.
  enum { Nothing, Result, Flight } seen = Nothing;
  const Node& board = *Tour::find("btn_xiulianbutton");
  on<DanceSoulServerRes>(board, [&](auto&) { seen = Result; });
  on<DanceSoulLvUp>(board, [&](auto&) { seen = Flight; });
  while (seen != Flight) {
    // Cleared before the tap: the Result of the last round would otherwise end the wait at once.
    seen = Nothing;
    tour.tap("btn_xiulianbutton");
    tour.waitFor("what it brings", [&] { return seen != Nothing; });
  }
}

const TourPart warSouls(35, [](Tour& tour) {
  // These souls are tapped by their place on the screen, so the points have to follow the layout.
  constexpr Point FIRST_SOUL{118, 156}, FOURTH_SOUL{361, 273};
  comeAs(tour, "traveller");
  visit(tour, DANCE_SOUL, "btn_xiulianbutton", "95-sleeping-souls");
  tour.tapAt(FOURTH_SOUL);
  tour.picture("95-what-wakes-a-soul");
  leave(tour, DANCE_SOUL);

  comeAs(tour, "veteran");
  visit(tour, DANCE_SOUL, "btn_xiulianbutton", "95-three-souls-awake");
  tour.tapAt(FIRST_SOUL);
  tour.picture("95-what-a-soul-gives");
  // Returns as soon as a level-up is heard, so the two pictures below catch the ball 600 and 1200
  // ms into its way.
  cultivateUntilOneFlies(tour);
  for (const char* moment : {"95-a-ball-flies", "95-and-lands"}) {
    tour.pass(600ms);
    tour.picture(moment);
  }
  leave(tour, DANCE_SOUL);

  comeAs(tour, "champion");
  visit(tour, DANCE_SOUL, "btn_xiulianbutton", "95-souls-at-the-top");
  leave(tour, DANCE_SOUL);
});

}  // namespace
