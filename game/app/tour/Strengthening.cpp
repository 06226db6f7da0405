// Where things and heroes grow: all panes of the strengthen panel, battle souls, star-up materials; and what
// the player is asked before gold is spent.

#include "engine/controls/Label.h"
#include "game/app/Tour.h"
#include "game/ui/Modules.h"

namespace {

// sign is an element by which the module's screen is known; when it is found, the screen has been
// built.
void visit(Tour& tour, const Module<>& module, const char* sign, std::string_view picture) {
  open(module);
  tour.waitFor(picture, [sign] { return Tour::find(sign) != nullptr; });
  tour.pass(1s);
  tour.picture(picture);
}

// Takes the module's name, so one function serves modules of differing types. It returns when the
// module is closed, and the next visit starts from the screen below.
void leave(Tour& tour, std::string_view module) {
  tour.tap("btn_guanbibutton");
  tour.waitFor("the screen below", [module] { return !isModuleOpen(module); });
}

const TourPart strengthening(28, [](Tour& tour) {
  tour.playAs("veteran");
  tour.pass(50s);  // until the news are over
  open(STRENGTHEN);
  tour.waitFor("the strengthen panel", [] { return Tour::find("con_2") != nullptr; });
  tour.pass(1s);
  // Places in the list of heroes, 87 apart, as the tour picks them by position.
  constexpr Point SECOND_HERO{80, 200}, THIRD_HERO{80, 287};
  tour.tapAt(THIRD_HERO);  // whose weapon can still rise
  tour.picture("87-strengthen-a-weapon");
  tour.tap("btn_upgrade");
  // The mark is part of the panel from the start and is merely hidden, so the wait asks whether it
  // can be seen.
  tour.waitFor("the next level", [] { return Tour::find("img_successUpgrade")->visible(); });
  tour.pass(200ms);
  tour.picture("87-a-level-more");
  tour.tap("btn_djkuang2button1");
  tour.picture("87-armour");
  tour.tapAt(SECOND_HERO);
  tour.tap("btn_djkuang2button2");
  tour.tap("btn_upgrade");
  // The mark of the first upgrade may still be showing, so a changed text has to tell here. This
  // relies on the text being 13 before the upgrade. It is looked for within con_2, as other panes
  // may use the same name.
  tour.waitFor("its second level",
               [] { return dynamic_cast<Label&>(*Tour::find("con_2")->find("lb_text2")).text() != "13"; });
  tour.picture("87-a-magic-weapon");
  tour.tap("btn_jiangjibutton");
  tour.pass(1s);
  tour.picture("87-and-its-way-back");
  tour.tap("btn_close");
  // Lets the closed pane go before the next tab is tapped.
  tour.pass(1s);
  tour.tap("btn_djkuang2button3");
  tour.picture("87-a-talisman");
  leave(tour, STRENGTHEN.name);

  visit(tour, FORGE_SOUL, "btn_ptlhbutton", "88-battle-souls");
  leave(tour, FORGE_SOUL.name);
  visit(tour, UP_ITEM_PACK, "lb_ItemName", "88-star-up-materials");
  leave(tour, UP_ITEM_PACK.name);
  visit(tour, CONSUME_TXTSELECT, "list_txt", "88-questions-before-gold-is-spent");
  leave(tour, CONSUME_TXTSELECT.name);
  visit(tour, HELPER, "btn_xiaofei", "88-and-the-way-there");
  leave(tour, HELPER.name);
});

}  // namespace
