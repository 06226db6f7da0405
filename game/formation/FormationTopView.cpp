#include "game/formation/FormationTopView.h"

#include "game/formation/FormationTipViews.h"
#include "game/player/UserModel.h"
#include "game/ui/ToolTip.h"

FormationTopView::FormationTopView() : View(UI_NAME) {
  lb_xiangong.text(user().firstFightValue);
  showPower();
  on<UpdatePower>([this](auto&) { showPower(); });
  tell(ROLE_HERO);
}

void FormationTopView::tell(int heroId) { toolTipTouch(img_zhenrzdl, tip<FormationAttributeTip>(heroId)); }

void FormationTopView::showPower() { lb_power.text(user().fightForce); }
