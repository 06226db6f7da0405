/*
 * Tells the player in a popup about a new hero, formation or seat. announceWhatIsNew listens on
 * the main view and turns each event into a SpecialAward; announce plays a sequence that waits
 * until no fight is on and then opens the module. The popup shows the title and button of its
 * kind, and the button closes it and follows the award's look, which leads to the line-up.
 */
#include "game/award/SpecialAward.h"

#include "engine/render/Markup.h"
#include "engine/scene/Sequence.h"
#include "game/award/ItemIcon.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/formation/LineUpLessons.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/HeroVo.h"
#include "game/hero/RecruitModel.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"

namespace {

using Kind = SpecialAward::Kind;

class SpecialAwardPopup : public View {
  static constexpr auto UI_NAME = "UISpecialAwardPopup";
  ELEMENT(Node, img_general);
  ELEMENT(Node, img_skill);
  ELEMENT(Node, img_formation);
  ELEMENT(Node, img_location);
  ELEMENT(Node, img_fabao);
  ELEMENT(Button, btn_ljcz);
  ELEMENT(Button, btn_chakan);
  ELEMENT(Button, btn_qwbz);
  ELEMENT(Button, btn_chabutton);
  ELEMENT(Label, lb_green);
  ELEMENT(Label, lb_normal);
  ELEMENT(Node, con_1);

 public:
  explicit SpecialAwardPopup(const SpecialAward& award) : View(UI_NAME) {
    showKind(award);
    const Size icon = con_1.size();
    // A new location has no item behind it, so it gets a fixed picture without a tip. Either
    // picture is stretched to the size of con_1.
    con_1
        .adopt(award.kind == Kind::NewLocation ? makePicture("img_1tupian", "UIResCommon")
                                               : makeIcon(award.item, icon))
        .size(icon.width, icon.height);
    write(award);
    btn_chabutton.onTap([this] { remove(); });
  }

 private:
  void showKind(const SpecialAward& award) {
    // The order must match that of Kind, whose value is the index below.
    const std::pair<Node*, Button*> kinds[] = {{&img_general, &btn_ljcz},
                                               {&img_skill, &btn_chakan},
                                               {&img_formation, &btn_chakan},
                                               {&img_location, &btn_qwbz},
                                               {&img_fabao, &btn_chakan}};
    // Everything is hidden before anything is shown, because three kinds share btn_chakan. Hiding
    // the others afterwards would take away the button of a skill, for example.
    for (const auto& [title, button] : kinds) hide({title, button});
    const auto& [title, button] = kinds[static_cast<size_t>(award.kind)];
    title->visible(true);
    button->visible(true);
    // look is copied, since the award is gone by the time of the tap. It may be empty, and then
    // the button just closes the popup.
    button->onTap([this, look = award.look] {
      remove();
      if (look) look();
    });
  }

  // Both texts together stand in the middle beside the picture.
  void write(const SpecialAward& award) {
    // For a formation lb_green keeps whatever text it already has, and that text still counts in
    // the heights below.
    if (award.kind != Kind::Formation) lb_green.markup(titleOf(award));
    lb_normal.markup(award.item.desc);
    // Wrapping can add lines, so it has to come before the heights are measured.
    for (Label* text : {&lb_green, &lb_normal}) text->wrap();
    float height = 0;
    for (const Label* text : {&lb_green, &lb_normal})
      if (!text->text().empty()) height += text->height();
    // With the middle of con_1 at 100 and texts 20 and 40 high, the first stands at 100 - 30 = 70
    // and the second at 90. An empty text takes no room, so the other one is centred alone.
    float y = std::round(con_1.bounds().center().y - height / 2);
    for (Label* text : {&lb_green, &lb_normal}) {
      text->y(y);
      if (!text->text().empty()) y += text->height();
    }
  }

  static std::string titleOf(const SpecialAward& award) {
    constexpr uint32_t GREEN = 0x89ED67;
    if (award.item.name.empty()) return "";
    // Heroes and formations come with quality 0 and so get GREEN instead of a quality colour.
    const uint32_t color = award.item.quality ? award.item.qualityColor() : GREEN;
    const std::string name =
        lang("specialAward_title", {{"color", color}, {"value", escaped(award.item.name)}});
    return award.kind == Kind::General ? name + lang("specialAward_newGeneral") : name;
  }
};

const ModuleSpec specialAward = module<SpecialAwardPopup>(
    SPECIAL_AWARD, {.layouts = {"UISpecialAwardPopup"}, .again = Again::Next, .isNews = true});

// The award is taken by value, because the sequence goes on after announce has returned. A
// reference could then point at something that no longer exists.
Sequence tellAfterBattle(SpecialAward award) {
  co_await untilNoFight();
  open(SPECIAL_AWARD, std::move(award));
}

}  // namespace

void goToLineUp() {
  open(ZHENGFA, FormationMode::EditOnly);
  emit(LineUpWanted{});
}

void seatSomebody() {
  // Set before the line-up is opened, so that it is there when the view starts.
  model<GuideModel>().isSomebodyNew = true;
  goToLineUp();
}

void announce(SpecialAward award) { play(mainView(), tellAfterBattle(std::move(award))); }

void announceWhatIsNew() {
  Node& main = mainView();
  main.on<HeroGranted>([](const HeroGranted& granted) {
    // Whom a full squad has no room for can't fight at once: the server tells where he waits.
    if (model<RecruitModel>().left.contains(granted.heroId)) return;
    const ItemShowVo hero = EasyGet::getHero({.id = granted.heroId});
    // A hero without a name isn't known to the tables, and nothing is announced for him.
    if (!hero.name.empty()) announce({Kind::General, hero, seatSomebody});
  });
  main.on<FormationOpened>([](const FormationOpened& opened) {
    model<GuideModel>().formation = opened.id;  // the line-up points at it, however he gets there
    announce({Kind::Formation, EasyGet::getFormation(opened.id), goToLineUp});
  });
  main.on<SeatOpened>([](const SeatOpened&) {
    if (isOpen(ZHENGFA)) return;  // he sees it there
    // The name is left empty, so titleOf gives no title and the description stands alone beside
    // the picture.
    announce({Kind::NewLocation, {.desc = lang("specialAward_newLocation")}, seatSomebody});
  });
}
