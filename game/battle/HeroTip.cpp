/*
 * Fills the tip once with what stays the same, the name, level, head, corps and skill, and then
 * keeps health and anger up to date. The constructor lays out the pips before its first refresh(),
 * which shows as many as the hero has anger. After that, each change of health or anger at his
 * seat calls refresh() again.
 */
#include "game/battle/HeroTip.h"

#include "game/battle/HeroTipVo.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/SkillInfo.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/NameColor.h"

// There must be a fighter at this seat, as the pointer is followed at once.
HeroTip::HeroTip(const BattleResList& fight, const BattleAttributeManager& heroes, BattleSeat at)
    : View(UI_NAME), hero_(*heroes.fighter(at)) {
  constexpr Size HEAD{55, 55};
  constexpr float FRAME = 3;
  const HeroTipVo tip = setHeroTipVo(fight, hero_.hero);
  lb_NameTxt.text(tip.heroName);
  colorName(lb_NameTxt, tip.color);
  lb_Leveltxt.text(lang("battle_1", {{"value", std::to_string(tip.level)}}));
  auto& head = add<DisplayImageLoader>(tip.headImageRes, HEAD);
  head.position(imgHeroIcon.x() + FRAME, imgHeroIcon.y() + FRAME);
  if (hero_.hero.heroInfo) tellOf(*hero_.hero.heroInfo);
  addPips(hero_.hero.maxAnger());

  refresh();
  auto follow = [this, at](const auto& change) {
    if (change.at == at) refresh();
  };
  heroes.on<HeroHpChange>(*this, follow);
  heroes.on<HeroAngerChange>(*this, follow);
}

void HeroTip::tellOf(const HeroInfo& hero) {
  if (const CorpsInfo* corps = table<CorpsInfo>().find(hero.corpsId)) {
    lb_HeroCorpsTxt.text(corps->corpsName);
    lb_HeroCorpsDesTxt.text(corps->desc);
    lb_HeroCorpsSpeTxt.text(corps->specialtyDesc);
  }
  if (const SkillInfo* skill = table<SkillInfo>().find(hero.skillId)) {
    lb_HeroSkillTxt.text(skill->skillName);
    lb_HeroSkillDestxt.text(skill->skillDes);
  }
  for (Label* text : {&lb_HeroCorpsDesTxt, &lb_HeroCorpsSpeTxt, &lb_HeroSkillDestxt}) {
    text->wrap();
    text->height(0);  // as it needs
  }
}

void HeroTip::addPips(int maxAnger) {
  constexpr Point FIRST{134, 61};
  constexpr float ROOM = 90;  // between the first and the last
  lb_Anger.visible(maxAnger > 0);
  for (int i = 0; i < maxAnger; ++i) {
    // Four pips stand at 134, 164, 194 and 224; a single one stays at 134.
    const float x =
        FIRST.x + (maxAnger > 1 ? ROOM * static_cast<float>(i) / static_cast<float>(maxAnger - 1) : 0);
    // The second look lies over the first, and it alone is kept in pips_, so hiding it uncovers
    // the other.
    for (const char* look : {"imgIconuqihui", "imgIconuqi"}) adopt(spare(look)).position(x, FIRST.y);
    pips_.push_back(&child(children() - 1));
  }
}

void HeroTip::refresh() {
  constexpr size_t SHORTENED = 7;  // digits
  // At least 1, so that a maximum of 0 does not divide by zero; the label still shows the real
  // figure.
  const int whole = std::max(1, hero_.hero.maxHealth);
  lb_HPTxt.text(getAb(hero_.hp, SHORTENED) + "/" + getAb(hero_.hero.maxHealth, SHORTENED));
  imgHeroHpValue.width(wholeBar_ * static_cast<float>(hero_.hp) / static_cast<float>(whole));
  for (int i = 0; Node * pip : pips_) pip->visible(i++ < hero_.anger);
}

// The skill's text comes last, so its wrapped height decides how tall the tip is.
std::optional<Rect> HeroTip::extent() const {
  constexpr float WIDTH = 260, BELOW = 10;
  return Rect{0, 0, WIDTH, lb_HeroSkillDestxt.y() + lb_HeroSkillDestxt.height() + BELOW};
}
