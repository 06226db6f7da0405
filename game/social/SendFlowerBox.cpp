/*
 * Shows a button for each entry in the Flowers list of HailFellowModel. A tap takes the sender off
 * the list, tells the player who sent how many, and emits FlowerCom, upon which the box builds
 * itself anew. The prestige floats up once he has agreed to the alert.
 */
#include "game/social/SendFlowerBox.h"

#include "engine/render/Markup.h"
#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "game/net/Notes.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/ui/Alert.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"
#include "game/ui/Parts.h"
#include "proto/Friends.h"

namespace {

const char* pictureOf(int flowers) {
  return flowers == 9 ? "btn_songhua2button" : flowers == 99 ? "btn_songhua3button" : "btn_songhua1button";
}

// Stands in only where the sender's entry brings no prestige of its own. Any number but 1 and 9
// counts as the largest gift.
int prestigeFor(int flowers) { return flowers == 1 ? 10 : flowers == 9 ? 50 : 500; }

// The server has given it out when they were sent.
void showPrestige(int prestige) {
  const Point middle{stage().width() / 2 - 40, stage().height() / 2};
  if (prestige > 0)
    floatNumber(mainView().topLayer, prestige, {.from = middle, .to = middle.y - 40, .time = 800ms},
                Icon::Prestige);
}

void take(const HailFellowVo& sender) {
  if (isAlertOpen()) return;  // which has come up below his finger: he would never read of them
  model<HailFellowModel>().removeHailFellow(FriendList::Flowers, sender.userId);
  if (hasOurRules())  // others know no such request
    leaveNote(friendRequest(FriendAction::LookAtFlowers, sender.userId));
  alert(mainView(), lang("xitongsonghua", {{"name", escaped(sender.name)}, {"num", sender.param}}),
        {.agreed = [prestige = sender.prestige.value_or(prestigeFor(sender.param))] {
          showPrestige(prestige);
        }});
  // Comes last: updata() answers it by removing the button whose handler holds this sender.
  emit(FlowerCom{});
}

}  // namespace

SendFlowerBox::SendFlowerBox() {
  updata();
  on<FlowerCom>([this](auto&) { updata(); });
}

void SendFlowerBox::updata() {
  constexpr int PER_COLUMN = 3;
  constexpr float STEP = 65;
  removeChildren();
  for (const auto& [id, sender] : model<HailFellowModel>().getHailFellowList(FriendList::Flowers)) {
    // Read before the button is added, so it is the number of flowers already placed. They run
    // downwards, three to a column: index 4 stands at (65, 65).
    const int index = children();
    Button& flower = adopt(makeButton(pictureOf(sender.param), "UIResCommonMobile"));
    flower.name(pictureOf(sender.param));
    flower.size(54, 46);
    flower.position(STEP * static_cast<float>(index / PER_COLUMN),
                    STEP * static_cast<float>(index % PER_COLUMN));
    // Holds a copy, because take() removes the entry from the list and goes on using the sender.
    flower.onTap([sender = sender] { take(sender); });
  }
}
