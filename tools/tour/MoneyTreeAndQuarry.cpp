// Coins for gold, and stones for shovels: what a beginner may do, a dig with silver shovels, and the choice
// that a rich vein asks for.

#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

int64_t coins() { return user().coin; }
int64_t stones() { return user().strengthenStone; }

const TourPart moneyTreeAndQuarry(41, [](Tour& tour) {
  tour.playAs("traveller");
  tour.visit(QUARRY, "btn_yincbutton", "101-quarry-of-a-beginner");
  tour.tap("btn_jinctip");
  tour.pass(200ms);
  tour.picture("101-golden-shovels-are-for-vips");
  tour.leave(QUARRY.name);

  tour.playAs("veteran");
  tour.visit(MONEY_TREE, "btn_duihuanbutton", "101-money-tree");
  for (int i = 0; i < 4; ++i) tour.tap("btn_jiabutton");
  tour.tap("btn_duihuanbutton");
  tour.waitFor("the question", isAlertOpen);
  tour.pass(100ms);
  tour.picture("101-shake-it-for-gold");
  // The balance is read before the alert is confirmed, so the wait below ends only once it has
  // grown past this mark and the picture shows coins that have really come.
  const int64_t had = coins();
  tour.tap("btn_quedingtwobutton");
  tour.waitFor("the coins", [had] { return coins() > had; });
  tour.pass(500ms);
  tour.picture("101-coins-rain");
  tour.leave(MONEY_TREE.name);

  // Still the veteran's game. The quarry is opened by hand here, so the wait for its button and
  // the pause before the first tap are spelled out.
  open(QUARRY);
  tour.waitFor("the quarry", there("btn_yincbutton"));
  tour.pass(300ms);
  // This point is tapped by its place and not by a name, so it must follow when the layout moves.
  constexpr Point SIXTEEN{300, 158};
  tour.tapAt(SIXTEEN);
  tour.tap("btn_yincbutton");
  tour.pass(600ms);
  tour.picture("101-a-shovel-digs");
  tour.leave(QUARRY.name);

  tour.playAs("champion");
  tour.visit(QUARRY, "lb_right2", "101-take-the-stones-or-keep-the-vein");
  // Taken after the visit and before the tap, as with the coins above.
  const int64_t hadStones = stones();
  tour.tap("img_xibiank2");
  tour.waitFor("the stones", [hadStones] { return stones() > hadStones; });
  tour.pass(500ms);
  tour.picture("101-the-vein-is-kept");
  tour.leave(QUARRY.name);
});

}  // namespace
