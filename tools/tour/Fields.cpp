// The underground palace with its boxes, and the merit field with its guards.

#include "engine/scene/Stage.h"
#include "game/battle/FightModel.h"
#include "game/net/Handles.h"
#include "game/training/DiGongModel.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/campaign.pb.h"
#include "tools/tour/Tour.h"

namespace {

// Fights in the palace and on the merit field, and pictures what lies around the fights. Both
// parts start a battle by taps and leave the rest to win, which skips to the result, takes the
// award and returns only when the battle screen is closed. States that would take long to reach
// are told by messages made here and given straight to the handlers.
void win(Tour& tour, std::string_view battle, std::string_view award) {
  tour.waitFor("the battle", there("btn_jieguobutton"));
  tour.pass(3s);
  tour.picture(battle);
  tour.tap("btn_jieguobutton");
  tour.waitFor("its award", there("btn_quedingbutton"));
  tour.pass(3s);
  tour.picture(award);
  tour.tap("btn_quedingbutton");
  tour.waitFor("the way back", [] { return !isOpen(BATTLE); });
  tour.pass(2s);
}

void tellPalace(int floor, int attempts) {
  msg::TempleResMsg palace;
  palace.set_passlevel(floor);
  palace.set_leavetimes(attempts);
  palace.set_boxes("{}");
  palace.set_nodeid(floor);
  palace.set_refreshbox(1);
  handle(palace);
}

const TourPart palace(63, [](Tour& tour) {
  tour.goOnAs("veteran");
  tour.visit(DIGONG, "lb_ceng", "203-palace");
  tour.tap("btn_ksbutton");
  win(tour, "203-clay-soldiers", "203-award-of-a-floor");
  tour.picture("203-next-floor");
  // Floor 7 with no attempts left, so the button below is pictured when there are none to use.
  tellPalace(7, 0);
  show(tour, "btn_gmcsbutton", "203-more-attempts");

  tour.playAs("champion");
  tour.visit(DIGONG, "lb_ceng", "203-deep-in-the-palace");
  tour.tap("80");
  tour.waitFor("its gem", [] { return isOpen(REWARD); });
  tour.pass(700ms);
  tour.picture("203-what-a-box-holds");
  tour.tap("btn_quedingbutton");
  tour.pass(500ms);
  show(tour, "btn_sxbxbutton", "203-full-boxes-for-gold");
  tour.tap("btn_quxiaobutton");
});

const TourPart meritField(64, [](Tour& tour) {
  tour.playAs("challenger");
  tour.visit(GONGXUN, "btn_gongxunbutton", "204-merit-field");
  stage().touch(1, Phase::Hover, {398, 200});
  tour.pass(500ms);
  tour.picture("204-what-their-leader-brings");
  // Moves the pointer off the leader before the button is tapped, so that the hover does not stay
  // for the next pictures.
  stage().touch(1, Phase::Hover, {0, 0});
  tour.tap("btn_gongxunbutton");
  tour.pass(1500ms);
  tour.picture("204-merit-collected");
  // The same button as before: the first tap collected the merit, and this one brings up the offer
  // for gold.
  show(tour, "btn_gongxunbutton", "204-more-merit-for-gold");
  tour.tap("btn_quxiaobutton");
  tour.tapAt({401, 300});  // the weakest
  tour.waitFor("the line-up", there("btn_kaishizdbutton"));
  tour.tap("btn_kaishizdbutton");
  win(tour, "204-a-fight-for-merit", "204-merit-won");
  tour.picture("204-one-is-beaten");

  msg::SkyGodResMsg field;
  field.set_level(21);
  field.set_lefttop("");
  field.set_leftdown("");
  field.set_righttop("");
  field.set_rightdown("0,0,3");
  field.set_center("0,0,5");
  handle(field);
  tour.pass(2s);
  tour.picture("204-three-are-beaten");
  show(tour, "XShouQiBing", "204-lining-up-for-merit");
  tour.tap("btn_guanbibutton");
  tour.pass(1s);

  // The message is used again, so the three corners not set here keep what they had above.
  field.set_level(22);
  field.set_rightdown("");
  field.set_center("");
  handle(field);
  // No battle was fought for this state, so its end is announced by hand. It comes after the field
  // has been handled, and listeners find the new field.
  emit(BattleLeft{BattleType::Merit, true, false, false, 5});
  tour.pass(2s);
  tour.picture("204-all-are-beaten");
  tour.tap("btn_quedingbutton");
});

}  // namespace
