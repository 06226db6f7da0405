#include "game/app/QuitPanel.h"
#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "game/net/Login.h"
#include "game/player/ArmyTold.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

// Until the player has heard what the login brings or the line is lost once more, no tap reaches a screen.
class ComingBack : public Node {
 public:
  ComingBack() {
    on<ArmyTold>([this](auto&) { remove(); });
    on<ConnectionLost>([this](auto&) { remove(); });
    lockStage(*this);  // a question that is still open lies over the loading view
  }

 private:
  const std::shared_ptr<void> loading_ = holdLoadingView();
};

// The connection is lost. The screens below stay as they are, and go on after the next login.
class NetworkIssueView : public View {
  static constexpr auto UI_NAME = "UINetworkIssue";
  ELEMENT(Button, btn_chonglbutton);
  ELEMENT(Button, btn_quxiaobutton);

 public:
  NetworkIssueView() : View(UI_NAME) {
    Label& words = add<Label>(lang("networkIssue"), TextStyle{.size = 18, .color = 0xFEFECB});
    words.position(143, 59);
    words.width(160);
    words.wrap();
    btn_chonglbutton.onTap([] {
      close(NETWORK_ISSUE);
      mainView().add<ComingBack>();
      logInAgain();
    });
    btn_quxiaobutton.onTap([] { quit(); });
  }
};

// A screen that was still on its way would hide it, and be dead.
const ModuleSpec networkIssue = module<NetworkIssueView>(
    NETWORK_ISSUE, {.layouts = {"UINetworkIssue"}, .kind = PanelKind::Connection, .isNews = true});

}  // namespace
