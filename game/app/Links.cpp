/*
 * Ties the game's parts together for one main view. Events that arrive there are turned into boxes
 * and screens, hooks give the theme and the alerts their sound and their answers about prices, and
 * the calls at the end start what listens for itself.
 */
#include "game/app/Links.h"

#include "engine/controls/Theme.h"
#include "game/app/PageCallbacks.h"
#include "game/app/QuitPanel.h"
#include "game/app/StartUp.h"
#include "game/award/SpecialAward.h"
#include "game/campaign/AfterWin.h"
#include "game/core/Language.h"
#include "game/core/PageBridge.h"
#include "game/core/PlatformRun.h"
#include "game/core/Sounds.h"
#include "game/guide/Guide.h"
#include "game/main/MainButtons.h"
#include "game/main/OnHookManage.h"
#include "game/net/GameSocket.h"
#include "game/net/Questions.h"
#include "game/net/Recharge.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/TabKey.h"
#include "game/ui/Wait.h"

void linkSubjects() {
  Node& main = mainView();
  main.on<ConnectionLost>([](const ConnectionLost& lost) {
    // A login that is over goes back to the login panel. Only a mere loss of the line offers to
    // connect again, with a small panel in a page and the NETWORK_ISSUE module elsewhere.
    if (lost.isLoginOver) return returnToLogin();
    isInPage() ? openSmallPanel(lang("socketError_label2"), {}, false) : open(NETWORK_ISSUE);
  });
  main.on<UserLoginDataOk>([](auto&) { enterAgain(); });
  main.on<Refused>([&main](const Refused& refused) {
    // A refusal without words has nothing to show, so no empty box opens.
    if (!refused.text.empty()) alert(main, refused.text);
  });
  showWaiting([] { return model<Questions>().longestWait(); });

  theme().click = [] { playSound("buttonClick", 0.45f); };
  failuresTo([](const std::string& failure) { analytics().report(failure); });

  alertLinks().asksFirst = [](int function) { return model<VipModel>().isHasTips(function); };
  // Switches the question off for this one function, in the same model that asksFirst reads.
  alertLinks().askNoMore = [](int function) { model<VipModel>().askBeforeSpending(false, {function}); };
  alertLinks().canExchange = [] { return isButtonOpen("btn_zhaocai"); };

  // The result isn't needed: the call makes sure that the model is there in time.
  model<OnHookManage>();  // hears at the login of a training that goes on
  rememberOrders();
  offerPageCallbacks();
  watchBackKey();
  watchTabKey();
  announceWhatIsNew();
  followWins();
  followGuide();
}
