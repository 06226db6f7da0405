// The heroes who rise to a higher form: what each has to do for it, and the lines in which Guan Yu trains
// then.

#include "engine/scene/Stage.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

// Places on the stage, 85 apart from one to the next, since these entries are tapped by position
// and not by name.
constexpr Point ZHAO_YUN{140, 195}, DIAO_CHAN{140, 280}, NOBODY{140, 365};
// Handed to each leave() here, whose own default is btn_guanbibutton.
constexpr auto CLOSE = "btn_close";

const TourPart specialHeroes(37, [](Tour& tour) {
  tour.playAs("traveller");
  tour.visit(HERO_TRAIN, "con_HeroInfo", "097-special-heroes-of-a-beginner");
  // The time for the tap to take effect comes from tapAt(), which runs six steps, and from the one
  // step in picture().
  tour.tapAt(ZHAO_YUN);
  tour.picture("097-what-leads-to-zhao-yun");
  tour.tapAt(NOBODY);
  tour.picture("097-nobody-yet");
  tour.leave(HERO_TRAIN.name, CLOSE);

  tour.playAs("patron");
  tour.visit(HERO_TRAIN, "con_HeroInfo", "097-some-deeds-done");
  tour.tapAt(DIAO_CHAN);
  tour.picture("097-gold-instead-of-souls");
  tour.tap("btn_ljwcbutton");
  tour.pass(500ms);
  tour.tap("btn_quedingtwobutton");
  // there() is met as soon as the node exists, hidden or not; the half second after it lets the
  // screen settle for the picture.
  tour.waitFor("Diao Chan", there("btn_ljcz"));
  tour.pass(500ms);
  tour.picture("097-diao-chan-joins");
  tour.tap("btn_chabutton");
  tour.pass(500ms);
  tour.leave(HERO_TRAIN.name, CLOSE);

  tour.playAs("champion");
  tour.visit(HERO_TRAIN, "con_HeroInfo", "097-three-lines-of-training");
  tour.tap("btn_dibutton3");
  tour.waitFor("the line", there("lb_LineLv"));
  tour.pass(2s);
  tour.picture("097-a-line-half-way");
  // Closes the line alone. HERO_TRAIN stays open beneath it, and the next tap needs its
  // btn_dibutton1.
  tour.leave(HERO_TRAIN_LINE.name, CLOSE);
  tour.tap("btn_dibutton1");
  tour.waitFor("the line", there("lb_LineLv"));
  tour.pass(2s);
  tour.picture("097-a-line-at-its-top");
  tour.leave(HERO_TRAIN_LINE.name, CLOSE);
  tour.tapAt(DIAO_CHAN);
  tour.picture("097-all-deeds-done");
  tour.leave(HERO_TRAIN.name, CLOSE);
});

}  // namespace
