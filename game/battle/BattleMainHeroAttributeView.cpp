/*
 * Fills a list with one button for each known hero of a camp and shows the values of the hero
 * chosen last. The constructor builds the list and chooses the first hero; later taps go through
 * choose, which moves the pressed look to the new button and passes the hero on to showInfo. The
 * tap handlers keep references into the fight's heroes, so the fight must outlive the view.
 */
#include "game/battle/BattleMainHeroAttributeView.h"

#include "engine/controls/Scroller.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"

namespace {

// Cuts to whole percent. The tiny addition keeps 0.29 * 100, which comes out a hair below 29 in a
// double, from being shown as 28%.
std::string percentOf(double share) { return std::to_string(static_cast<int>(share * 100 + 1e-6)) + "%"; }

}  // namespace

BattleMainHeroAttributeView::BattleMainHeroAttributeView(const BattleResList& fight, int camp)
    : View(UI_NAME) {
  auto& list = con_heros.add<Scroller>();
  list.size(con_heros.size());
  const BattleResultVo& side = fight.side(camp);
  lb_NameTxt.text(camp == 1 ? side.name : enemyName(fight));
  if (side.level > 0) lb_Lvtxt.text(std::to_string(side.level) + lang("label_level_end"));
  float top = 0;
  for (const BattleHeroVo& hero : fight.heroes) {
    // A hero without heroInfo is left out, since his name is read through it.
    if (hero.at.camp != camp || !hero.heroInfo) continue;
    Button& button = list.content().adopt(spare<Button>("btn_anniubutton"));
    Label& name = button.adopt(spare<Label>("lb_Herotxt"));
    name.text(hero.isRole() ? side.name : hero.heroInfo->heroName);
    name.position(4, 4);
    button.y(top);
    button.onTap([this, &button, &hero] { choose(button, hero); });
    // top is still 0 only for the first hero listed, so the view opens with his values.
    if (top == 0) choose(button, hero);
    top += 30;
  }
}

void BattleMainHeroAttributeView::choose(Button& button, const BattleHeroVo& hero) {
  // Nothing is chosen on the first call, hence the test.
  if (chosen_) chosen_->enabled(true);
  chosen_ = button;
  button.enabled(false);
  showInfo(hero);
}

void BattleMainHeroAttributeView::showInfo(const BattleHeroVo& hero) {
  const std::pair<Label*, int> numbers[] = {{&lb_WuLitxt, hero.str},     {&lb_TongLvtxt, hero.cmd},
                                            {&lb_ZhiLitxt, hero.inte},   {&lb_ZDLtxt, hero.bP},
                                            {&lb_HPtxt, hero.maxHealth}, {&lb_GongJitxt, hero.atk},
                                            {&lb_FangYutxt, hero.dfs},   {&lb_FaLitxt, hero.mp},
                                            {&lb_YingYongtxt, hero.hi},  {&lb_RenXingtxt, hero.ti}};
  const std::pair<Label*, double> rates[] = {{&lb_MingZhongtxt, hero.h}, {&lb_ShanBitxt, hero.e},
                                             {&lb_BaoJitxt, hero.c},     {&lb_MianBaotxt, hero.ac},
                                             {&lb_DiDangtxt, hero.pv},   {&lb_QiangGongtxt, hero.sv}};
  for (const auto& [label, number] : numbers) label->text(std::to_string(number));
  for (const auto& [label, rate] : rates) label->text(percentOf(rate));
}
