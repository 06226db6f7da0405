/*
 * Keeps the soldiers' bars and counts of both armies in step with a fight being played. The
 * constructor ties each camp's elements into an Army, and introduce fills in what stays fixed,
 * such as names, totals and adviser. From then on events of heroes_ drive the view: a change of
 * health redraws one army, and the settling of the field redraws both and closes open attribute
 * panels. Casts are gathered per camp for the adviser's tip.
 */
#include "game/battle/BattleMainHpView.h"

#include "engine/scene/Gestures.h"
#include "engine/scene/Tween.h"
#include "game/battle/AnmyadviserMCTip.h"
#include "game/battle/BattleController.h"
#include "game/battle/BattleMainHeroAttributeView.h"
#include "game/battle/FightModel.h"
#include "game/core/Format.h"
#include "game/ui/Anchors.h"
#include "game/ui/ToolTip.h"
#include "proto/Battle.h"

namespace {

constexpr float ONLY_NAME = 38;  // height of the plate below it

// Each army keeps to its corner of the screen.
void anchorToCorner(Node& part) {
  anchor(part, part.x() < Stage::BASE_WIDTH / 2 ? Anchor::TopLeft : Anchor::TopRight);
}

// The enemy's long numbers are shortened.
std::string numberOf(int camp, int64_t soldiers) {
  constexpr size_t LONG = 7;
  return camp == 1 ? std::to_string(soldiers) : getAb(soldiers, LONG);
}

}  // namespace

BattleMainHpView::BattleMainHpView(const BattleResList& fight, const BattleAttributeManager& heroes)
    : View(UI_NAME),
      fight_(fight),
      heroes_(heroes),
      mine_{1,
            lb_txtName2,
            lb_txtz1,
            lb_txtz2,
            lb_txt4,
            lb_rightJSName,
            img_xiangongzhizi2,
            img_junshijinengzi2,
            img_zidi4,
            makeBar(img_xthong, img_zuoxtdi)},
      enemy_{2,
             lb_txtName1,
             lb_txty1,
             lb_txty2,
             lb_txt2,
             lb_leftJSname,
             img_xiangongzhizi1,
             img_junshijinengzi1,
             img_zidi3,
             makeBar(img_xtshenlan, img_youxtdi)} {
  // con_1 is in the enemy's corner and con_2 in the player's, so the two pictures change places
  // with isDefence.
  con_1.adopt(spare(fight.isDefence ? "img_gongzi" : "img_shouzi"));
  con_2.adopt(spare(fight.isDefence ? "img_shouzi" : "img_gongzi"));
  enemy_.bar.fromRight();
  // This has to come before introduce, which makes the name and the adviser's plate touchable
  // again; run afterwards, the loop would undo that.
  for (int i = 0; i < children(); ++i) {
    anchorToCorner(child(i));
    child(i).touchable(false);  // what can be tapped says so
  }
  introduce(mine_);
  introduce(enemy_);

  heroes_.on<HeroHpChange>(*this, [this](const HeroHpChange& change) { showSoldiers(army(change.at.camp)); });
  heroes_.on<FieldSettled>(*this, [this](auto&) {
    for (Army* army : {&mine_, &enemy_}) {
      // The soldiers are counted afresh here, so both bars end right whatever single changes were
      // announced before.
      showSoldiers(*army);
      if (army->attributes) army->attributes->remove();
    }
  });
  // Being a set, castRounds holds a round told twice only once.
  heroes_.on<CommanderTipChange>(
      *this, [this](const CommanderTipChange& cast) { army(cast.camp).castRounds.insert(cast.round); });
}

// Called while mine_ and enemy_ are still being built, so it may use only what is declared before
// them.
ProgressBar& BattleMainHpView::makeBar(NineSlice& fill, Node& background) {
  const int below = background.index();  // the numbers lie on it
  return adopt(std::make_unique<ProgressBar>(fill, background), below);
}

void BattleMainHpView::introduce(Army& army) {
  const BattleResultVo& side = fight_.side(army.camp);
  for (Label* label : {&army.name, &army.current, &army.total, &army.initiative, &army.adviser})
    label->outline();
  army.name.text(army.camp == 1 ? side.name : enemyName(fight_));
  army.total.text(numberOf(army.camp, side.totalHP));
  showSoldiers(army);

  const bool isArena = fight_.battleType == BattleType::Arena;
  army.initiativeWord.visible(isArena);
  army.initiative.text(isArena ? std::to_string(side.aggressiveValue) : "");

  army.adviserWord.visible(false);
  const auto* adviser = fight_.adviser(army.camp);
  if (adviser) showAdviser(army, *adviser);
  // In the arena the plate keeps its full height even without an adviser, as the initiative is
  // shown there.
  if (!adviser && !isArena) army.plate.height(ONLY_NAME);  // heroes stand right below
  if (!fight_.isReport) return;                            // nothing else tells what heroes can do
  army.name.touchable(true);
  onTap(army.name, [this, &army](Touch&) { addAttriButeView(army); });
}

void BattleMainHpView::showAdviser(Army& army, const BattleMainArmyadviserMCVo& adviser) {
  army.adviserWord.visible(true);
  army.adviser.text(titleOf(adviser));
  army.plate.touchable(true);
  // The tip is made when it is asked for and gets castRounds as they stand then. adviser belongs
  // to fight_, which must outlive the view.
  toolTipTouch(army.plate, [this, &army, &adviser] {
    return std::make_unique<AnmyadviserMCTip>(heroes_, adviser, army.castRounds);
  });
  heroes_.on<FieldSettled>(*this, [&army](auto&) { removeToolTipTouch(army.plate); });
}

// A running tween is stopped first so that two never pull at the same bar, and the new one starts
// from the value now shown. With 250 of 1000 soldiers left the bar moves to 0.25; a total of 0
// gives an empty bar instead of a division by zero.
void BattleMainHpView::showSoldiers(Army& army) {
  const int64_t soldiers = heroes_.hpOf(army.camp), all = fight_.side(army.camp).totalHP;
  army.current.text(numberOf(army.camp, soldiers));
  if (army.change) army.change->stop();
  const float share = all > 0 ? static_cast<float>(soldiers) / static_cast<float>(all) : 0;
  army.change = tween(army.bar, 200ms, Ease::Out).number(army.bar.value(), share, [&army](float value) {
    army.bar.value(value);
  });
}

void BattleMainHpView::addAttriButeView(Army& army) {
  if (army.attributes) return army.attributes->remove();
  auto& view = add<BattleMainHeroAttributeView>(fight_, army.camp);
  // The place is set first because anchorToCorner picks the corner by x.
  view.position(army.camp == 1 ? 447 : 10, 88);
  anchorToCorner(view);
  army.attributes = view;
}
