// Flowers for another player: one a day for nothing, or many for gold.

#include "game/core/Language.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/ui/Alert.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Modules.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Friends.h"

namespace {

class SendFlowerView : public View {
  static constexpr auto UI_NAME = "UISendFlower";
  ELEMENT(Label, lb_dic);
  ELEMENT(Button, btn_huaabutton);
  ELEMENT(Button, btn_huabbutton);
  ELEMENT(Button, btn_huacbutton);

 public:
  explicit SendFlowerView(const FlowerReceiver& receiver) : View(UI_NAME) {
    lb_dic.text(receiver.name);
    btn_huaabutton.onTap([this, id = receiver.id] { give(id, 1, 0); });
    btn_huabbutton.onTap([this, id = receiver.id] { give(id, 9, 9); });
    btn_huacbutton.onTap([this, id = receiver.id] { give(id, 99, 99); });
  }

 private:
  void give(int64_t id, int flowers, int gold) {
    if (model<HailFellowModel>().hasSentFlower) return alert(*this, lang("songhua"));
    if (user().goldCoin < gold) return alertLackOfGold(*this);
    send(friendRequest(FriendAction::SendFlowers, id, flowers));
  }
};

class SendFlowerMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UISendFlowers";
  ELEMENT(Label, lb_haoyounum);
  ELEMENT(Label, lb_xianhuanun);
  ELEMENT(Node, con_1);

 public:
  explicit SendFlowerMainView(const FlowerReceiver& receiver) : UIPanelBase(UI_NAME) {
    const HailFellowModel& fellows = model<HailFellowModel>();
    lb_haoyounum.text(fellows.getHailFellowList(FriendList::Friends).size());
    lb_xianhuanun.text(fellows.flowerCount);
    con_1.add<SendFlowerView>(receiver);
  }

 private:
  void close() override { ::close(SENDFLOWER); }
};

const ModuleSpec sendFlower =
    module<SendFlowerMainView>(SENDFLOWER, {.layouts = {"UISendFlowers", "UISendFlower"}});

}  // namespace
