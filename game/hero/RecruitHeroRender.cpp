/*
 * Draws one hero as a card and offers the action that fits his state. The constructor wires the
 * buttons once, and show then sets the hero that they act on, so it has to run before a tap can be
 * handled. A tap for details is emitted as EnterDetail and left to whoever listens.
 */
#include "game/hero/RecruitHeroRender.h"

#include "game/core/Language.h"
#include "game/hero/HeroInfo.h"
#include "game/hero/Recruiting.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/Modules.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Activities.h"
#include "proto/Heroes.h"

RecruitHeroRender::RecruitHeroRender() : View(UI_NAME) {
  leaveOut(*this, {"img_recruitTag", "img_xinzi"});
  img_guang.visible(false);
  img_upgrade.raise();
  lb_heroName.outline();
  btn_detail.onTouch([this](const Touch& touch) { light(touch); });
  btn_detail.onTap([this] { emit(EnterDetail{*hero_}); });
  btn_recruit.onTap([this] { recruitHero(*this, *hero_); });
  btn_leave.onTap([this] { dismissHero(*this, *hero_); });
  btn_back.onTap([this] { callBackHero(*this, *hero_); });
  btn_go.onTap([this] { go(); });
  toolTip(btn_go, tip<TxtTip>(lang("recruit_goTip")));
}

void RecruitHeroRender::show(const RecruitHeroVo& hero) {
  // Points to the row behind the RecruitHeroVo, not to the RecruitHeroVo itself, which may be a
  // temporary.
  hero_ = &hero.info;
  name('#' + std::to_string(hero_->heroId));
  portrait_.load(hero_->icon);
  // The three tests exclude each other, so at most one of these images is visible.
  img_lankapai.visible(hero_->heroQuality == RecruitHeroInfo::BLUE);
  img_zikapai.visible(hero_->heroQuality == RecruitHeroInfo::PURPLE);
  img_chengkapai.visible(hero_->heroQuality == RecruitHeroInfo::SPECIAL);
  if (const HeroInfo* info = table<HeroInfo>().find(hero_->heroId)) lb_heroName.text(info->heroName);
  img_jianzi.visible(hero_->isRecommend == 1);
  // Reads the flag directly. is() is false for an upgraded hero, so the lock, the tags and the
  // action buttons below all stay hidden.
  img_upgrade.visible(hero.isUpgradeFlag);
  img_lock.visible(hero.is(RecruitState::Locked));
  btn_go.visible(hero.is(RecruitState::Locked) && hero_->heroQuality == RecruitHeroInfo::SPECIAL &&
                 isWayOpen(*hero_));
  btn_recruit.visible(hero.is(RecruitState::Open));
  showIf(hero.is(RecruitState::InSquad), {&btn_leave, &img_teamTag});
  showIf(hero.is(RecruitState::Left), {&btn_back, &img_leaveTag});
  if (const RecruitSouls* souls = soulsFor(*hero_))
    toolTip(btn_recruit, tip<TxtTip>(lang("recruit_recruitNeedTxt") + std::to_string(hero_->heroSoul) +
                                     lang(souls->name)));
}

void RecruitHeroRender::light(const Touch& touch) {
  // Every phase other than these two puts the light out, a press included.
  img_guang.visible(touch.phase == Phase::Hover || touch.phase == Phase::Moved);
}

void RecruitHeroRender::go() const {
  // The row is taken before closing, since the card may be gone afterwards.
  const RecruitHeroInfo& hero = *hero_;
  close(RECRUIT);
  openWayTo(hero);
}
