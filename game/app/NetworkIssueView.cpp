#include "game/app/QuitPanel.h"
#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "game/net/Login.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

// Until the player is in again or the line is lost once more, nothing can be asked: no tap reaches a screen.
class ComingBack : public Node {
 public:
  ComingBack() {
    on<LetIn>([this](auto&) { remove(); });
    on<ConnectionLost>([this](auto&) { remove(); });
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
    keepOnTop(*this);  // a screen that was still on its way would hide it, and be dead
  }
};

const ModuleSpec networkIssue = module<NetworkIssueView>(NETWORK_ISSUE, {.layouts = {"UINetworkIssue"}});

}  // namespace
