/*
 * Shows the player's heroes in a grid beside the details of the one chosen. The model's sorted
 * heroes become a list of ids; selecting a row passes its id to HeroUpStarInfoView, which does the
 * training and rising itself. Squad changes regroup the list, while UpdateUpStarInfo only redraws
 * its rows. On opening, rowToBeginWith picks the row, preferring heroes a lesson can use.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "game/formation/FormationModel.h"
#include "game/growth/HeroStars.h"
#include "game/growth/HeroUpStarInfoView.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"

namespace {

class HeroUpStarItem : public View {
  static constexpr auto UI_NAME = "UIHeroUpStarItem";
  ELEMENT(Node, btn_LanHead);
  ELEMENT(Node, btn_ZiHead);
  ELEMENT(Node, con_liang);
  ELEMENT(Node, con_head);
  ELEMENT(Node, img_guang);
  ELEMENT(Node, img_star1);
  ELEMENT(Node, img_star2);
  ELEMENT(Node, img_star3);
  ELEMENT(Node, img_star4);
  ELEMENT(Node, img_star5);

 public:
  HeroUpStarItem() : View(UI_NAME) { con_liang.light(0.15f); }

  // The row keeps only an id and looks the hero up at each call, so a redraw shows his present
  // stars. A hero who is gone leaves a blue frame without portrait or stars.
  void show(int heroId) {
    const HeroVo* hero = model<HeroModel>().getHeroVo(heroId);
    const HeroInfo* info = hero ? hero->baseHeroInfo() : nullptr;
    const bool isPurple = info && info->quality == HeroInfo::PURPLE;
    btn_ZiHead.visible(isPurple);
    btn_LanHead.visible(!isPurple);
    // The same portrait is loaded twice: one lies in the lit layer, the other in con_head, which
    // turns partly transparent when the row is selected.
    for (DisplayImageLoader* head : {&lit_, &head_}) head->load(info ? info->headImageRes : "");
    // The counter moves on with each image: for star 3 the tests are 1, 2 and 3, which pass, then
    // 4 <= 3, which fails. Without a hero nothing is compared.
    for (int star = 1; Node * each : {&img_star1, &img_star2, &img_star3, &img_star4, &img_star5})
      each->visible(hero && star++ <= hero->star);
  }

  // Whoever is chosen is seen in a brighter light, which shines through his portrait.
  void selected(bool selected) {
    for (Node* part : {&btn_LanHead, &btn_ZiHead, &con_head}) part->alpha(selected ? 0.6f : 1);
    showIf(selected, {&con_liang, &img_guang});
  }

 private:
  DisplayImageLoader& lit_ = con_liang.add<DisplayImageLoader>("", Size{68, 68});
  DisplayImageLoader& head_ = con_head.add<DisplayImageLoader>("", Size{68, 68});
};

// Whom a lesson is about, or else the first who can grow. The mark that leads here means those who fight.
int rowToBeginWith(const std::vector<const HeroVo*>& heroes) {
  const auto fights = [](const HeroVo* hero) { return model<FormationModel>().isUpFormation(hero->id); };
  const auto learns = [](const HeroVo* hero) { return canFollowLesson(*hero); };
  // Tried in order over the whole list, so a hero fit for the lesson who does not fight still goes
  // before a fighter who can merely grow.
  const std::function<bool(const HeroVo*)> wanted[] = {
      [=](const HeroVo* hero) { return learns(hero) && fights(hero); }, learns,
      [=](const HeroVo* hero) { return canGrow(*hero) && fights(hero); }};
  for (const auto& suits : wanted)
    if (const auto chosen = std::ranges::find_if(heroes, suits); chosen != heroes.end())
      return static_cast<int>(chosen - heroes.begin());
  // Reached also when only heroes outside the formation can grow; an empty list gives 0 too, so
  // the caller checks the count first.
  return 0;
}

// The blue and purple heroes grow here: by training, and by a star at the end of each stage of it.
class HeroUpStarMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIHeroUpStar";
  ELEMENT(Node, con_HeroItem);
  ELEMENT(Node, con_HeroInfo);
  ELEMENT(Node, img_nobodydi);
  ELEMENT(Node, img_nobody);
  ELEMENT(Label, lb_nobody);

 public:
  HeroUpStarMainView() : UIPanelBase(UI_NAME) {
    heroes_.size(con_HeroItem.size());
    heroes_.arrange(tiles({.gap = 1}));
    heroes_.rowSize(90, 90);
    heroes_.thinBar();
    // Set before showHeroes, which may select a row at once. Losing the selection leaves the
    // details as they were.
    heroes_.onSelect([this](int row) {
      if (row != AnyList::NONE) info_.show(heroes_.data()[static_cast<size_t>(row)]);
    });
    showHeroes();
    onSquadChange(*this, [this] { showHeroes(); });
    on<UpdateUpStarInfo>([this](auto&) { heroes_.refresh(heroes_.data()); });
  }

 private:
  void showHeroes() {
    const std::vector<const HeroVo*> heroes = model<HeroModel>().getHeroSort();
    std::vector<int> ids;
    for (const HeroVo* hero : heroes) ids.push_back(hero->id);
    showIf(ids.empty(), {&img_nobodydi, &img_nobody, &lb_nobody});
    con_HeroInfo.visible(!ids.empty());
    // The ids are moved away here, so the checks for an empty list have to come before.
    heroes_.regroup(std::move(ids));
    // An existing selection is respected. The row found in heroes fits the list because the ids
    // were gathered in the same order.
    if (heroes_.count() && heroes_.selected() == AnyList::NONE) heroes_.select(rowToBeginWith(heroes));
  }

  // Built inside con_HeroItem, so that element must be declared earlier: members are initialised
  // in the order of declaration.
  List<HeroUpStarItem, int>& heroes_ = con_HeroItem.add<List<HeroUpStarItem, int>>();
  HeroUpStarInfoView& info_ = con_HeroInfo.add<HeroUpStarInfoView>();
};

const ModuleSpec heroUpStar = module<HeroUpStarMainView>(
    HERO_UP_STAR, {.layouts = {"UIHeroUpStar", "UIHeroUpStarItem", "UIHeroUpStarInfo"},
                   .optional = [](auto&) { return HeroUpStarInfoView::movies(); }});

}  // namespace
