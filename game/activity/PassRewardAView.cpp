// The way to the mountain of the immortals, where a magic weapon waits. It is always listed.

#include "game/activity/ActivityPage.h"
#include "game/award/ItemIcon.h"
#include "game/main/MainButtons.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"

namespace {

class PassRewardAView : public View {
  static constexpr auto UI_NAME = "UIExcitingActivePass";
  ELEMENT(Button, btn_challenge);
  ELEMENT(Node, con_1);

 public:
  PassRewardAView() : View(UI_NAME) {
    constexpr int TAI_PING_YAO_SHU = 23;
    con_1.adopt(makeIcon(EasyGet::getFabao(TAI_PING_YAO_SHU), con_1.size()));
    btn_challenge.visible(isRoomOpen(CHALLENGE_SELECT.name));
    btn_challenge.onTap([] {
      close(EXCITING_ACTIVITY);
      open(CHALLENGE_SELECT);
    });
  }
};

const ShowsActivity trial({.id = Activity::Trial,
                           .title = "img_bgsszi",
                           .layout = "UIExcitingActivePass",
                           .make = newView<PassRewardAView>});

}  // namespace
