/*
 * Shows the running training over the city: a clock that counts up and the experience gained so
 * far. OnHookManage keeps all the numbers; this panel only asks for them, on its events and on
 * each TimeUpdate. A press on the button calls end() there, and the panel closes by way of the
 * OnHookEnd that comes back.
 */
#include "game/main/OnHookView.h"

#include "game/core/Countdowns.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/main/OnHookManage.h"
#include "game/player/UserModel.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/Modules.h"

OnHookView::OnHookView() : View(UI_NAME) {
  // Everything but the button lets touches through.
  for (int i = 0; i < children(); ++i) child(i).touchable(&child(i) == &btn_xlbeijingbutton);
  lb_about.text(lang("onHook_about", {{"exp", OnHookManage::EXP}}));
  btn_xlbeijingbutton.onTouch([](const Touch& touch) {
    if (touch.phase == Phase::Began) model<OnHookManage>().end();
  });
  on<OnHookStart>([this](auto&) { show(); });
  on<OnHookEnd>([this](const OnHookEnd& end) { gain(end.exp); });
  on<TimeUpdate>([this](auto&) { tick(); });
  on<UserBaseDataChange>([this](auto&) { show(); });  // a higher VIP level lets it go on
  show();
}

void OnHookView::show() {
  const OnHookManage& training = model<OnHookManage>();
  visible(training.isHook() && isOpen(HOME));
  if (!visible()) return;
  exp_ = -1;
  // The start is reckoned back from now by time(), which is already cut to the VIP limit: after 90
  // seconds that count, the clock starts from 90 seconds ago.
  time_.countUpFrom(serverTime() - training.time());
  tick();
}

void OnHookView::tick() {
  const OnHookManage& training = model<OnHookManage>();
  if (!visible()) return;
  if (training.isFull()) time_.stop(false);
  if (std::exchange(exp_, training.exp()) == exp_) return;
  lb_exp.markup("<font color='#FFFFFF'>" + std::to_string(exp_) + "</font> " + lang("label_exp"));
}

// The number rises from where the panel was.
void OnHookView::gain(int exp) {
  // Kept before the panel hides, as a number may rise only where the player saw one. An end with
  // 0, as after a login, shows none.
  const bool wasSeen = visible();
  visible(false);
  time_.stop();
  if (wasSeen && exp > 0 && parent())
    floatNumber(*parent(), exp, {.from = {x() + 200, y() + 80}, .to = y() + 40, .time = 800ms}, Icon::Exp);
}
