// Flowers for another player: one a day for nothing, or many for gold.

#include "engine/render/Markup.h"
#include "game/core/Language.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Modules.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Friends.h"

namespace {

// Whether he reads why he can give none.
bool isHindered(const Owner& owner, int gold) {
  // What he has given is looked at first, so he reads one reason even when both apply. With a
  // price of 0, gold hinders him only if he has less than none.
  const bool hasGiven = model<HailFellowModel>().hasSentFlower, lacksGold = user().goldCoin < gold;
  if (hasGiven)
    alert(mainView(), lang("songhua"));
  else if (lacksGold)
    alertLackOfGold(owner, gold);
  return hasGiven || lacksGold;
}

// The server refuses them after what he has given or spent a moment before.
void give(const Owner& owner, const FlowerReceiver& receiver, int flowers, int gold) {
  if (isHindered(owner, gold)) return;
  // Asked in the name of the main view and not of the owner, so that the outcome is still told
  // when the panel has been closed meanwhile. For the same reason the callback holds copies and
  // uses mainView() throughout.
  ask(mainView(), FriendWish{friendRequest(FriendAction::SendFlowers, receiver.id, flowers)},
      [=](Ending how) {
        if (how == Ending::Answered)
          alert(mainView(), lang("sendHuaChengGong", {{"name", escaped(receiver.name)}}));
        // Looks again at the model, which may have changed since the first check, to tell him why.
        // If neither reason holds now, the refusal passes without a word.
        if (how == Ending::Refused) isHindered(mainView(), gold);
      });
}

class SendFlowerView : public View {
  static constexpr auto UI_NAME = "UISendFlower";
  ELEMENT(Label, lb_dic);
  ELEMENT(Button, btn_huaabutton);
  ELEMENT(Button, btn_huabbutton);
  ELEMENT(Button, btn_huacbutton);

 public:
  explicit SendFlowerView(const FlowerReceiver& receiver) : View(UI_NAME) {
    lb_dic.text(receiver.name);
    // The last two arguments are the flowers and their price in gold: 1 for 0, 9 for 9, 99 for 99.
    // The receiver is copied into each handler, since the parameter is only a reference.
    btn_huaabutton.onTap([=, this] { give(*this, receiver, 1, 0); });
    btn_huabbutton.onTap([=, this] { give(*this, receiver, 9, 9); });
    btn_huacbutton.onTap([=, this] { give(*this, receiver, 99, 99); });
  }
};

class SendFlowerMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UISendFlowers";
  ELEMENT(Label, lb_haoyounum);
  ELEMENT(Label, lb_xianhuanun);
  ELEMENT(Node, con_1);

 public:
  explicit SendFlowerMainView(const FlowerReceiver& receiver) : UIPanelBase(UI_NAME) {
    con_1.add<SendFlowerView>(receiver);
    on<HailFellowDataCom>([this](auto&) { refresh(); });
    // Fills the numbers at once; the handler above renews them only when HailFellowDataCom comes.
    refresh();
  }

 private:
  void refresh() {
    const HailFellowModel& fellows = model<HailFellowModel>();
    lb_haoyounum.text(fellows.getHailFellowList(FriendList::Friends).size());
    lb_xianhuanun.text(fellows.flowerCount);
  }
  // The :: is needed: inside the class, plain close would find this method and not the function
  // that closes a module.
  void close() override { ::close(SENDFLOWER); }
};

const ModuleSpec sendFlower =
    module<SendFlowerMainView>(SENDFLOWER, {.layouts = {"UISendFlowers", "UISendFlower"}});

}  // namespace
