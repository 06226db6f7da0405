/*
 * Shows one recruitable hero on a page of his own, with his figure, values, corps, skill and
 * price, and the button that fits his state. What comes from the tables is filled in once on
 * construction, while refresh redraws purse, price, buttons and hint after a recruitment, a
 * dismissal or a change of the user's data. The state comes from RecruitModel on every refresh and
 * is not kept here.
 */
#include "game/hero/RecruitHeroDetailView.h"

#include "game/campaign/ChallengeMapInfo.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroInfo.h"
#include "game/hero/RecruitModel.h"
#include "game/hero/Recruiting.h"
#include "game/hero/SkillInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/Modules.h"
#include "game/ui/NameColor.h"
#include "game/ui/Tips.h"
#include "proto/Heroes.h"
#include "proto/Souls.h"

namespace {

constexpr Color PLAIN = 0x5A3A1E;

class RecruitHeroDetailCenterFrameView : public View {
  static constexpr auto UI_NAME = "UIRecruitHeroDetailCenterFrame";
  ELEMENT(Node, con_heroIcon);
  ELEMENT(Label, lb_heroName);
  ELEMENT(Label, lb_heroDingwei);
  ELEMENT(Label, lb_wuli);
  ELEMENT(Label, lb_zhili);
  ELEMENT(Label, lb_tongshuai);
  ELEMENT(Label, lb_txtCorps);
  ELEMENT(Label, lb_corpsDes);
  ELEMENT(Label, lb_specialDes);
  ELEMENT(Label, lb_txtSkill);
  ELEMENT(Label, lb_skillDes);
  ELEMENT(Node, img_lanse);
  ELEMENT(Label, lb_money);
  ELEMENT(Node, img_hongse);
  ELEMENT(Label, lb_strenghtenStone);
  ELEMENT(Button, btn_heroSoul);
  ELEMENT(Node, img_needTitle);
  ELEMENT(Node, img_needBg);
  ELEMENT(Label, lb_needMoney);
  ELEMENT(Node, img_needBlueIcon);
  ELEMENT(Node, img_needPurpleIcon);
  ELEMENT(Label, lb_needFight);
  ELEMENT(Button, btn_recruit);
  ELEMENT(Button, btn_leave);
  ELEMENT(Button, btn_back);
  ELEMENT(Button, btn_goto);

 public:
  explicit RecruitHeroDetailCenterFrameView(const RecruitHeroInfo& hero) : View(UI_NAME), hero_(hero) {
    leaveOut(*this, {"img_needOrangeIcon"});
    for (Node* blue : {&img_lanse, &img_needBlueIcon}) setIconTip(*blue, "lanhun");
    for (Node* purple : {&img_hongse, &img_needPurpleIcon}) setIconTip(*purple, "zihun");
    // Hands over a callback that closes the whole recruitment, which the same button on a card in
    // the list does not do.
    btn_recruit.onTap([this] { recruitHero(*this, hero_, [] { close(RECRUIT); }); });
    btn_leave.onTap([this] { dismissHero(*this, hero_); });
    btn_back.onTap([this] { callBackHero(*this, hero_); });
    btn_goto.onTap([this] { go(); });
    btn_heroSoul.onTap([] {
      close(RECRUIT);
      open(HEROSOUL);
    });
    // A hero without a row in the table keeps the layout's own texts; price and buttons still
    // work, as they need only hero_.
    if (const HeroInfo* info = table<HeroInfo>().find(hero.heroId)) showHero(*info);
    refresh();
    on<RecruitComplete>([this](auto&) { refresh(); });
    on<LeaveComplete>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
  }

 private:
  void showHero(const HeroInfo& info) {
    addAvatar(con_heroIcon, info.modelRes, FACE_DOWN_RIGHT, [](DisplayAvatarClip& figure) {
      figure.position(80, 160);
      figure.scale(1.9f);
    });
    lb_heroName.text(info.heroName);
    colorName(lb_heroName, getHeroColor(info.quality));
    lb_heroDingwei.text(hero_.heroDesc);
    lb_wuli.text(info.initForce);
    lb_zhili.text(info.initIntelligence);
    lb_tongshuai.text(info.initCommand);
    if (const CorpsInfo* corps = table<CorpsInfo>().find(info.corpsId)) {
      lb_txtCorps.text(corps->corpsName);
      describe(lb_corpsDes, corps->desc);
      describe(lb_specialDes, corps->specialtyDesc);
    }
    if (const SkillInfo* skill = table<SkillInfo>().find(info.skillId)) {
      lb_txtSkill.text(skill->skillName);
      describe(lb_skillDes, skill->skillDes);
    }
  }

  static void describe(Label& label, const std::string& text) {
    label.wrap();
    // The spaces indent the first line alone; wrapped lines begin at the label's left edge.
    label.text("         " + text);
  }

  void refresh() {
    lb_money.text(user().blueSoul);
    lb_strenghtenStone.text(user().purpleSoul);
    // For a hero who has been upgraded, is() answers false to every state, so the price and all
    // four buttons disappear.
    const RecruitHeroVo hero = model<RecruitModel>().getRecruitHeroVo(hero_);
    showPrice(hero.is(RecruitState::Open));
    btn_recruit.visible(hero.is(RecruitState::Open));
    btn_leave.visible(hero.is(RecruitState::InSquad));
    btn_back.visible(hero.is(RecruitState::Left));
    btn_goto.visible(hero.is(RecruitState::Locked) && isWayOpen(hero_));
    // The flag needs its own test: !is(Open) holds for an upgraded hero too and would show a hint
    // about him.
    lb_needFight.visible(!hero.isUpgradeFlag && !hero.is(RecruitState::Open));
    // Reads the visibility set just above, so btn_goto must be decided first.
    const bool isAlone = hero.is(RecruitState::Locked) && !btn_goto.visible();
    // Without the button the hint may take its room as well. With the label at 40 and the button
    // from 200 to 280, the width is 160 beside the button and 240 without it.
    lb_needFight.width((isAlone ? btn_goto.bounds().right() : btn_goto.x()) - lb_needFight.x());
    colorPrice(lb_needFight, !hero.is(RecruitState::Locked), PLAIN);
    if (hero.is(RecruitState::Locked)) {
      const ChallengeMapInfo* map = table<ChallengeMapInfo>().find(hero_.pointId);
      // The challenge map's text comes first. Without a map, an open way needs no words because
      // btn_goto is there, and a shut one is explained.
      lb_needFight.text(map ? map->mapDesc : isWayOpen(hero_) ? "" : whyShut(hero_));
    } else {
      // Open and upgraded heroes get here too, but the label is hidden for them.
      lb_needFight.text(lang(hero.is(RecruitState::InSquad) ? "recruit_inTeam" : "recruit_outTeam"));
    }
  }

  void showPrice(bool isForSale) {
    showIf(isForSale, {&img_needTitle, &img_needBg, &lb_needMoney});
    img_needBlueIcon.visible(isForSale && hero_.soulType == SoulKind::Blue);
    img_needPurpleIcon.visible(isForSale && hero_.soulType == SoulKind::Purple);
    const RecruitSouls* souls = soulsFor(hero_);
    // owned is a pointer to a member of the user's data and picks the purse that this hero is paid
    // from. No entry for his kind of souls counts as not affordable.
    const bool isAffordable = souls && user().*souls->owned >= hero_.heroSoul;
    lb_needMoney.text(hero_.heroSoul);
    colorPrice(lb_needMoney, isAffordable, PLAIN);
  }

  // A special hero leads to where he is won, anybody else to the challenge that he waits for.
  void go() const {
    // Closing the recruitment may take this view with it, so the row is fetched before and nothing
    // is read through the view afterwards.
    const RecruitHeroInfo& hero = hero_;
    close(RECRUIT);
    if (hero.heroQuality != RecruitHeroInfo::SPECIAL) return open(CHALLENGE_SELECT);
    openWayTo(hero);
  }

  // A reference, not a copy: the row must outlive this view.
  const RecruitHeroInfo& hero_;
};

}  // namespace

RecruitHeroDetailView::RecruitHeroDetailView(const RecruitHeroInfo& hero) : UIPanelBase(UI_NAME) {
  anchor(add<RecruitHeroDetailCenterFrameView>(hero), Anchor::Center);
}
