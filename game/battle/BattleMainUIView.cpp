/*
 * Puts together the layer over a battlefield: soldiers' bars, chat, buttons and the banners that
 * call out skills. The constructor builds the smaller views into their containers and listens to
 * the heroes' events; a named skill goes to callOut, which sends a fresh banner through passBy.
 * The two switches write to globalBattleInfo, so a button view built later starts from what was
 * chosen last.
 */
#include "game/battle/BattleMainUIView.h"

#include <algorithm>

#include "engine/scene/Sequence.h"
#include "game/battle/BattleMainHpView.h"
#include "game/battle/GlobalBattleInfo.h"
#include "game/battle/SkillEffect.h"
#include "game/social/ChatTitleView.h"
#include "game/ui/Anchors.h"

namespace {

// A button that stays pressed while what it names is off.
void switchOff(Button& button, bool isOff, std::function<void(bool)> off) {
  button.selectedLook(ButtonLook::Disabled);
  button.selected(isOff);
  // off is given the new state, true for switched off, which is why both callers store its
  // opposite.
  button.onTap([&button, off] {
    button.selected(!button.selected());
    off(button.selected());
  });
}

// The points come by value because the sequence goes on after callOut has returned. The banner
// slides for 300 ms, fades where it stopped for 1100 ms and then removes itself.
Sequence passBy(Node& banner, Point from, float to) {
  banner.position(from.x, from.y);
  co_await over(tween(banner, 300ms).x(to));
  co_await over(tween(banner, 1100ms).alpha(0));
  banner.remove();
}

}  // namespace

BattleMainBtnView::BattleMainBtnView(Node& outLayer) : View(UI_NAME) {
  GlobalBattleInfo& info = globalBattleInfo();
  outLayer.visible(info.openHeroHp);
  switchOff(btn_ycxtbutton, !info.openHeroHp, [&info, &outLayer](bool off) {
    info.openHeroHp = !off;
    outLayer.visible(!off);
  });
  switchOff(btn_gbxgbutton, !info.openSkillEffect, [&info](bool off) { info.openSkillEffect = !off; });
}

BattleMainUIView::BattleMainUIView(const BattleResList& fight, const BattleAttributeManager& heroes,
                                   Node& outLayer)
    : View(UI_NAME), btnView(con_btn.add<BattleMainBtnView>(outLayer)), skillNameView_(add()) {
  skillNameView_.index(0);
  skillNameView_.touchable(false);
  con_hp.add<BattleMainHpView>(fight, heroes);
  constexpr float WORDS = 46;  // they end above the two buttons on the left
  // With the buttons at y 500 the chat moves up to 454; one that already lies higher stays there.
  con_chat.y(std::min(con_chat.y(), con_btn.y() - WORDS));
  con_chat.add<ChatTitleView>();
  heroes.on<FieldSettled>(*this, [this](auto&) { con_chat.visible(false); });  // the result lies there
  heroes.on<SkillNamed>(*this, [this](const SkillNamed& skill) { callOut(skill.camp, skill.name); });
  anchor(*this, Anchor::Center);
}

void BattleMainUIView::callOut(int camp, const std::string& skill) {
  // Camps count from 1 and the array from 0; at throws for any other camp.
  Ref<Node>& last = skillNames_.at(static_cast<size_t>(camp) - 1);
  // A new skill drops the same camp's last banner at once, so the two never overlap; the other
  // camp's goes on.
  if (last) last->remove();
  Node& banner = skillNameView_.adopt(makePicture("img_zygydi", "battleCommUI"));
  last = banner;

  Label& name = banner.add<Label>(skill, TextStyle{.size = 30, .bold = true, .outline = 2});
  const float room = banner.width() - 24;
  // A name 300 wide with room for 200 gets size 20. Centring comes afterwards because it depends
  // on the final width.
  if (name.width() > room) name.fontSize(30 * room / name.width());
  centerAt(name, {banner.width() / 2, banner.height() / 2});
  if (camp == 1)
    play(banner, passBy(banner, {620, 300}, 550));
  else
    play(banner, passBy(banner, {-20, 170}, 70));
}
