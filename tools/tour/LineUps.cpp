// A beginner's line-up, and that of somebody who has played for a while, with the enemy opposite.

#include "engine/scene/Stage.h"
#include "game/battle/BattlePosition.h"
#include "game/formation/FormationModel.h"
#include "game/ui/Modules.h"
#include "tools/tour/Opponents.h"
#include "tools/tour/Tour.h"

namespace {

constexpr int LU_BU = 20069;

// The mode goes to the screen as it opens, so the same line-up can be shown for editing alone or
// before a battle.
void openLineUp(Tour& tour, FormationMode mode) {
  open(ZHENGFA, mode);
  tour.waitFor("the line-up", there("btn_huanweibutton"));
  tour.pass(1s);
}

void closeLineUp(Tour& tour) {
  tour.tap("btn_guanbibutton");
  // Waits until the screen is really gone, so that the next one does not find its buttons still
  // there.
  tour.waitFor("the screen below", [] { return !isOpen(ZHENGFA); });
}

void tapAndPicture(Tour& tour, Point at, std::string_view picture) {
  tour.tapAt(at);
  tour.pass(400ms);
  tour.picture(picture);
}

const TourPart beginner(14, [](Tour& tour) {
  tour.goOnAs("traveller");
  openLineUp(tour, FormationMode::EditOnly);
  tour.picture("030-line-up-of-a-beginner");
  closeLineUp(tour);
});

const TourPart veteran(20, [](Tour& tour) {
  tour.playAs("veteran");
  openLineUp(tour, FormationMode::EditOnly);
  tour.picture("031-line-up");
  tour.tap("img_openwujiang");
  tour.pass(500ms);
  tour.picture("032-heroes");
  tour.tap("img_openzhenxing");
  tour.pass(500ms);
  tour.picture("033-formations");
  tapAndPicture(tour, {200, 230}, "033-tip-of-a-formation");  // the third: the one in use
  tour.tap("img_openjineng");
  tour.pass(500ms);
  tour.picture("034-lead-skills");
  tapAndPicture(tour, {60, 230}, "035-tip-of-a-skill");
  tour.tap("btn_huanweibutton");
  tour.pass(300ms);
  tour.picture("036-two-change-seats");
  // The change of seats is called off, so the line-up stays as it was and the screen can be
  // closed.
  tour.tap("btn_quxiaobutton");
  closeLineUp(tour);

  // The enemy must be set before the line-up opens in this mode. The tap on him below takes the
  // first of fight.enemies, which must not be empty.
  meet(303, LU_BU);
  openLineUp(tour, FormationMode::BeforeBattle);
  tour.picture("037-enemy-and-range");
  tapAndPicture(tour, battlePosition(2, model<FormationModel>().fight.enemies.front().position),
                "038-range-of-an-enemy");
  // The first argument is the side: 1 for the player's own heroes and 2, as above, for the enemy.
  tapAndPicture(tour, battlePosition(1, 6), "039-tip-of-a-hero");
  tapAndPicture(tour, middleOf("img_zhenrzdl"), "039-tip-of-the-power");
  closeLineUp(tour);
});

}  // namespace
