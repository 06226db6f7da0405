// A magic weapon for whoever has come far, in level or VIP level.

#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/award/ItemIcon.h"
#include "game/core/Cell.h"
#include "game/player/UserModel.h"
#include "proto/Activities.h"
#include "proto/ActivityGifts.h"
#include "proto/Items.h"

namespace {

// Shows the one magic weapon of the VipGift activity, with a button to take it and a mark once it
// is taken. The constructor places the icon and connects the button; refresh() follows the
// activities and chooses from the first parameter of the state which of the two is visible.
class VipView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveVip";
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_get);
  ELEMENT(Node, img_yilingquzi);

 public:
  VipView() : View(UI_NAME) {
    constexpr float EDGE = 3, ICON = 70;
    con_1.adopt(makeIcon(EasyGet::getFabao(VipGift::MagicWeapon), {ICON, ICON})).position(EDGE, EDGE);
    btn_get.onTap([] { ask(TakeActivityAward{Activity::VipGift}); });
    followActivities(*this, [this] { refresh(); });
  }

 private:
  void refresh() {
    enum { NOT_YET, TAKEN };  // anything else: he can have it, whatever his level
    const int state = Cell(model<ExcitingActivityModel>().stateOf(Activity::VipGift).param(0));
    // Level and VIP level count only in state 0. State 1 hides the button and shows the mark, and
    // a state such as 2 shows the button without asking for either level.
    btn_get.visible(state == NOT_YET ? VipGift::isFor(user().level, user().vipLevel) : state != TAKEN);
    img_yilingquzi.visible(state == TAKEN);
  }
};

const ShowsActivity magicWeapon({.id = Activity::VipGift,
                                 .title = "img_dstjzi",
                                 .layout = "UIExcitingActiveVip",
                                 .make = newView<VipView>});

}  // namespace
