/*
 * Answers the back key with a question and ends the game on a yes. askToQuit() works as a switch
 * on the panel in the system layer, while quit() tells the platform, then lets listeners object
 * before the device leaves.
 */
#include "game/app/QuitPanel.h"

#include "engine/platform/Device.h"
#include "game/core/PlatformRun.h"
#include "game/core/Resources.h"
#include "game/net/GameSocket.h"
#include "game/player/UserModel.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

// It stands above everything, loading screens and boxes included.
class QuitPanel : public View {
  static constexpr auto UI_NAME = "UIExitPanel";
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_quedingbutton1);
  ELEMENT(Button, btn_quxiaobutton1);

 public:
  QuitPanel() : View(UI_NAME) {
    bool playing = model<UserModel>().logins > 0;
    lb_text.text(playing ? "您确定退出游戏吗?将自动进入离线修炼模式" : "您确定退出游戏吗?");
    lb_text.wrap();
    btn_quedingbutton1.onTap([] { quit(); });
    btn_quxiaobutton1.onTap([this] { remove(); });
    centerPopUp(*this);
    stage().onResize(*this, [this] { centerPopUp(*this); });
    on<ConnectionLost>([this](const ConnectionLost& lost) {
      if (lost.isLoginOver) remove();  // he no longer plays, and reads why
    });
  }
};

void askToQuit() {
  // Outlives the calls, so the next press finds the open panel and removes it.
  static Ref<Node> shown;
  if (shown) return shown->remove();
  if (platformRun().hasExitDialogue()) return platformRun().platformExit();
  loadQuietly(mainView(), {layout("UIExitPanel")}, [](bool complete) {
    // Asked again, for a second press during the loading starts a second one, and only the first
    // to finish may add a panel.
    if (complete && !shown) shown = stage().system().add<QuitPanel>();
  });
}

}  // namespace

void watchBackKey() {
  stage().onKey(mainView(), [](const KeyPress& key) {
    // Without the check for repeats, a key held down would open and close the question by turns.
    if (key.key == Key::Back && key.down && !key.repeated) askToQuit();
  });
}

void quit() {
  platformRun().platformExit();
  // The listeners run inside emit(), so their answer is there when the next line reads it.
  Exiting exiting;
  emit(exiting);
  if (!exiting.cancelled) device().leave();
}
