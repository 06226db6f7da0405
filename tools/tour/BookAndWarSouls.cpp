// What battle souls are spent on: the stars of the heavenly book, and then the war souls. A beginner's, in
// the middle, while something is gained, and at the top.

#include "game/growth/BookModel.h"
#include "game/growth/DanceSoulModel.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "tools/tour/Tour.h"

namespace {

// ---- The book

void lightStar(Tour& tour) {
  // The id is kept from before the tap and captured by value, so the wait compares the old star
  // with the new one. There must be a star left to light, or the id never grows.
  const int star = model<BookModel>().currentNowId;
  tour.tap("btn_jihuobutton");
  tour.waitFor("the star's light", [star] { return model<BookModel>().currentNowId > star; });
}

const TourPart book(34, [](Tour& tour) {
  tour.comeAs("traveller");
  // The guide gets this step before the book opens, so that the first picture shows a beginner's
  // book with the lesson under way.
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::LightBookStar}});
  tour.visit(BOOK, "btn_jihuobutton", "094-the-first-stars");
  tour.tap("btn_tianshuzlbutton");
  tour.pass(1s);
  tour.picture("094-the-four-books");
  tour.tap("btn_qinglongbutton");
  // It goes on from wherever the player stands: from star 5 it would light 5, 6 and 7. Since
  // lightStar() returns only after the id has moved on, no tap falls on a star that is still being
  // lit.
  for (int star = model<BookModel>().currentNowId; star <= 7; ++star) lightStar(tour);
  tour.pass(2s);
  tour.picture("094-a-star-teaches-a-skill");
  tour.tap("btn_chabutton");
  tour.leave(BOOK.name);

  tour.comeAs("veteran");
  tour.visit(BOOK, "btn_jihuobutton", "094-a-book-half-read");
  lightStar(tour);
  // The pictures are taken about 600 and 1200 ms after the new id has come, while the light is
  // still moving. A longer step between them would miss one of the two moments.
  for (const char* moment : {"094-a-star-falls", "094-and-bursts-into-light"}) {
    tour.pass(600ms);
    tour.picture(moment);
  }
  tour.pass(2s);
  tour.tap("btn_youjtbutton");
  tour.picture("094-what-is-still-to-come");
  tour.leave(BOOK.name);

  tour.comeAs("champion");
  tour.visit(BOOK, "btn_jihuobutton", "094-all-stars-shine");
  tour.leave(BOOK.name);
});

// ---- The war souls

// When many of them gain at once, no ball flies.
void cultivateUntilOneFlies(Tour& tour) {
  // Either event ends the wait after a tap, but only a flight ends the loop. A tap that brings a
  // mere result is followed by another.
  enum { Nothing, Result, Flight } seen = Nothing;
  const Node& board = Tour::the("btn_xiulianbutton");
  on<DanceSoulServerRes>(board, [&](auto&) { seen = Result; });
  on<DanceSoulLvUp>(board, [&](auto&) { seen = Flight; });
  while (seen != Flight) {
    // Forgotten before the tap, not after it: otherwise the last result would end the new wait at
    // once, or a quick answer would be wiped out.
    seen = Nothing;
    tour.tap("btn_xiulianbutton");
    tour.waitFor("what it brings", [&] { return seen != Nothing; });
  }
}

const TourPart warSouls(35, [](Tour& tour) {
  // The souls are tapped by their place on the screen, so these points have to follow when the
  // panel's layout changes.
  constexpr Point FIRST_SOUL{118, 156}, FOURTH_SOUL{361, 273};
  tour.comeAs("traveller");
  tour.visit(DANCE_SOUL, "btn_xiulianbutton", "095-sleeping-souls");
  tour.tapAt(FOURTH_SOUL);
  tour.picture("095-what-wakes-a-soul");
  tour.leave(DANCE_SOUL.name);

  tour.comeAs("veteran");
  tour.visit(DANCE_SOUL, "btn_xiulianbutton", "095-three-souls-awake");
  tour.tapAt(FIRST_SOUL);
  tour.picture("095-what-a-soul-gives");
  cultivateUntilOneFlies(tour);
  // Nothing may come between the loop above and these pictures, for the ball is already on its way
  // when it returns.
  for (const char* moment : {"095-a-ball-flies", "095-and-lands"}) {
    tour.pass(600ms);
    tour.picture(moment);
  }
  tour.leave(DANCE_SOUL.name);

  tour.comeAs("champion");
  tour.visit(DANCE_SOUL, "btn_xiulianbutton", "095-souls-at-the-top");
  tour.leave(DANCE_SOUL.name);
});

}  // namespace
