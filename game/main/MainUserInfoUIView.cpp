/*
 * Shows the player's name, level, power, money and experience. refresh writes them all anew from
 * user(), once at the start and then whenever one of three events comes. Anima goes its own way:
 * refresh only notices the difference and lets it float up, and the label follows when that is
 * over. That is why the constructor has to call showAnima itself.
 */
#include "game/main/MainUserInfoUIView.h"

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/main/GameWjfaTitle.h"
#include "game/player/UserModel.h"
#include "game/social/SendFlowerBox.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/Modules.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"

namespace {

// The tip is made from the number as it is now, so it must be set again with each new text.
void showAmount(Label& label, const std::string& text, int64_t exact) {
  label.text(text);
  toolTipTouch(label, tip<TxtTip>(std::to_string(exact)));
}

}  // namespace

// anima_ starts at the present value, so that the first refresh finds no change and floats
// nothing.
MainUserInfoUIView::MainUserInfoUIView() : View(UI_NAME), anima_(user().anima) {
  for (Label* words : {&lb_name, &lb_vip, &lb_lv}) words->outline(0x2A1408);
  const bool isMan = user().sex == "m";
  img_headMan.visible(isMan);
  img_headWoman.visible(!isMan);
  for (Node* part : {&img_lvdi, static_cast<Node*>(&lb_lv)}) part->touchable(false);
  img_touxiangkuang.cursor(HAND);
  onTap(img_touxiangkuang, [](Touch&) { open(ROLEINFO); });
  btn_pay.onTap([] { open(VIP); });
  showAnima();
  refresh();
  on<UserBaseDataChange>([this](auto&) { refresh(); });
  on<UserChangeLevel>([this](auto&) { refresh(); });
  on<UpdatePower>([this](auto&) { refresh(); });
  // Asked only once, when the panel is built.
  if (!getGameWjfaShowList().empty()) add<GameWjfaTitle>().position(10, 114);
  add<SendFlowerBox>().position(10, 185);
}

void MainUserInfoUIView::refresh() {
  constexpr float BAR = 231;
  lb_name.text(user().name);
  lb_lv.text("LV " + std::to_string(user().level));
  lb_vip.text(user().vipLevel);
  lb_fightForce.text(user().fightForce);
  showAmount(lb_coin, user().getCoin(), user().coin);
  showAmount(lb_goldCoin, user().getGold(), user().goldCoin);

  // Without a maximum the share is 0, which avoids a division by zero and hides the bar.
  const double share =
      user().maxExp > 0 ? static_cast<double>(user().exp) / static_cast<double>(user().maxExp) : 0;
  img_expBar.visible(share > 0);
  // 50 of 200 gives 57.75 of 231. 1 of 1000 would give 0.231 and is raised to 1, so that a little
  // experience still shows; anything above the maximum stays at 231.
  if (share > 0) img_expBar.width(std::max(1.f, BAR * static_cast<float>(std::min(share, 1.))));
  for (Node* teller : {static_cast<Node*>(&lb_name), &img_expBar})
    toolTipTouch(*teller, tip<TxtTip>(lang("label_exp") + ":" + std::to_string(user().exp) + "/" +
                                      std::to_string(user().maxExp)));

  // From 100 to 130 this gives 30 and stores 130, so a second refresh with nothing new gives 0 and
  // floats no number twice.
  const int64_t change = user().anima - std::exchange(anima_, user().anima);
  // showAnima reads the value when the number has finished, so the label is right even if it has
  // changed again by then.
  if (change) floatNumber(*this, change, {{190, 130}, 95, 800ms}, Icon::Anima, [this] { showAnima(); });
}

void MainUserInfoUIView::showAnima() {
  lb_anima.text(std::to_string(user().anima) + "/" + std::to_string(UserVo::MAX_ANIMA));
}
