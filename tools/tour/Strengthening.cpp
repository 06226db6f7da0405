// Where things and heroes grow: all panes of the strengthen panel, battle souls, star-up materials; and what
// the player is asked before gold is spent.

#include "engine/controls/Label.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

const TourPart strengthening(28, [](Tour& tour) {
  tour.comeAs("veteran");
  open(STRENGTHEN);
  tour.waitFor("the strengthen panel", there("con_2"));
  tour.pass(1s);
  // Rows count from 0, four to the height of con_3, and the point lies 0.6 of a row down. With a
  // height of 400, row 2 gives 2.6 * 400 / 4 = 260 below the top, and row 1 gives 160. The bounds
  // are read anew at each call.
  const auto hero = [](float row) {
    const Rect heroes = Tour::the("con_3").bounds(stage());
    return Point{heroes.x + 56, heroes.y + (row + .6F) * heroes.height / 4};
  };
  tour.tapAt(hero(2));  // whose weapon can still rise
  tour.picture("087-strengthen-a-weapon");
  tour.tap("btn_upgrade");
  // Asks for visibility, not presence: the() throws when the image is missing, so it must be in
  // the panel before the level rises.
  tour.waitFor("the next level", [] { return Tour::the("img_successUpgrade").visible(); });
  tour.pass(200ms);
  tour.picture("087-a-level-more");
  tour.tap("btn_djkuang2button1");
  tour.picture("087-armour");
  tour.tapAt(hero(1));
  tour.tap("btn_djkuang2button2");
  tour.tap("btn_upgrade");
  // "13" must be what the prepared player's label says before the upgrade. With any other text
  // there the condition holds at once, and the picture comes before the change. The search stays
  // within con_2 so that no lb_text2 from elsewhere is read.
  tour.waitFor("its second level",
               [] { return dynamic_cast<Label&>(Tour::the("lb_text2", Tour::the("con_2"))).text() != "13"; });
  tour.picture("087-a-magic-weapon");
  tour.tap("btn_jiangjibutton");
  tour.pass(1s);
  tour.picture("087-and-its-way-back");
  tour.tap("btn_close");
  tour.pass(1s);
  tour.tap("btn_djkuang2button3");
  tour.picture("087-a-talisman");
  tour.leave(STRENGTHEN.name);

  tour.visit(FORGE_SOUL, "btn_ptlhbutton", "088-battle-souls");
  tour.leave(FORGE_SOUL.name);
  tour.visit(UP_ITEM_PACK, "lb_ItemName", "088-star-up-materials");
  tour.leave(UP_ITEM_PACK.name);
  tour.visit(CONSUME_TXTSELECT, "list_txt", "088-questions-before-gold-is-spent");
  tour.leave(CONSUME_TXTSELECT.name);
  tour.visit(HELPER, "btn_xiaofei", "088-and-the-way-there");
  tour.leave(HELPER.name);
});

}  // namespace
