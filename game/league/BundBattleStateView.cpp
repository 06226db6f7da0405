/*
 * Shows what the battle offers in the present phase and sends the sign-up. setState() combines the
 * phase it is given with the player's state in BundBattleModel and switches the parts of the
 * layout accordingly. Once the battle runs, an inner view takes their place, whose button opens
 * the details. A tap on the sign-up button goes to signUp(), which reads the state afresh.
 */
#include "game/league/BundBattleStateView.h"

#include "game/core/Language.h"
#include "game/league/BundBattleDetailView.h"
#include "game/league/BundBattleQuestions.h"
#include "game/net/ServerClock.h"
#include "game/ui/Alert.h"
#include "game/ui/LeaveOut.h"
#include "proto/Activities.h"

namespace {

class BundBattleStateView1 : public View {
  static constexpr auto UI_NAME = "UIBundBattleState2";
  ELEMENT(Button, btn_zdxqbutton);

 public:
  BundBattleStateView1() : View(UI_NAME) {
    leaveOut(*this, {"img_luanshitx"});
    btn_zdxqbutton.onTap([this] { openBundBattleDetail(*this); });
  }
};

}  // namespace

BundBattleStateView::BundBattleStateView() : View(UI_NAME) {
  // Built once and kept; setState() merely shows or hides its container.
  con_1.add<BundBattleStateView1>();
  btn_baomingbutton.onTap([this] { signUp(); });
}

void BundBattleStateView::setState(BundBattlePhase phase) {
  const bool canSignUp = model<BundBattleModel>().state == LeagueBattleState::NotSignedUp;
  const bool isBefore = phase == BundBattlePhase::SignUp || phase == BundBattlePhase::Waiting;
  img_huodong.visible(phase == BundBattlePhase::BeforeSignUp);
  // While Waiting, a player who has not signed up still sees the button, but disabled, and the
  // text beside it changes from the hours to the notice that he is too late.
  btn_baomingbutton.visible(isBefore && canSignUp);
  btn_baomingbutton.enabled(phase == BundBattlePhase::SignUp);
  lb_tishi.visible(isBefore && canSignUp);
  lb_tishi.text(lang(phase == BundBattlePhase::SignUp ? "bundBattleHours" : "bundBattleTooLate",
                     {{"opens", eventHour(EventTime::LeagueBattleSignUp)},
                      {"ends", eventHour(EventTime::LeagueBattleSignUpEnd)},
                      {"begins", eventHour(EventTime::LeagueBattle)}}));
  img_yibaoming.visible(isBefore && !canSignUp);
  con_1.visible(phase == BundBattlePhase::Battle);
}

// The button is shown for NotSignedUp, but the state may have changed since setState() last ran,
// which is why the other cases answer with a notice. A state that is not listed, such as 0 for
// unknown, does nothing.
void BundBattleStateView::signUp() {
  switch (model<BundBattleModel>().state) {
    case LeagueBattleState::NotSignedUp:
      return ask(JoinBundBattle());
    case LeagueBattleState::AlreadySignedUp:
    case LeagueBattleState::SignedUp:
      return alert(*this, lang("bundBattleBaoMing1"));
    case LeagueBattleState::HasBegun:
      return alert(*this, lang("bundBattleBaoMing3"));
  }
}
