/*
 * Sums the combat power of the heroes in the line-up it was last shown, and does so again on each
 * UpdatePower. The tip on the power starts with the role until tell names another hero.
 */
#include "game/formation/FormationTopView.h"

#include "game/formation/FormationTipViews.h"
#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "game/ui/ToolTip.h"
#include "proto/RoleHero.h"

FormationTopView::FormationTopView() : View(UI_NAME) {
  lb_xiangong.text(user().firstFightValue);
  on<UpdatePower>([this](auto&) { showPower(); });
  tell(ROLE_HERO);
}

void FormationTopView::tell(int heroId) { toolTipTouch(img_zhenrzdl, tip<FormationAttributeTip>(heroId)); }

void FormationTopView::show(const LineUp& lineUp) {
  lineUp_ = lineUp;
  showPower();
}

void FormationTopView::showPower() {
  int power = 0;
  // Open and closed seats hold 0 and -1 and are passed over, as is a hero whom the model does not
  // know.
  for (const int heroId : lineUp_.seats)
    if (const HeroVo* hero = heroId > 0 ? model<HeroModel>().getHeroVo(heroId) : nullptr)
      power += hero->combatPower;
  lb_power.text(power);
}
