/*
 * Shows one fighter's data over a layout and redraws the parts that change during the battle. It
 * reads the fighter in place and keeps no copy.
 */
#pragma once

#include "game/battle/BattleAttributeManager.h"
#include "game/ui/View.h"

// What a tap on a hero of the battlefield tells. It follows him while it is open.
class HeroTip : public View {
  static constexpr auto UI_NAME = "BattleHero_Tip";
  ELEMENT(Label, lb_NameTxt);
  ELEMENT(Label, lb_Leveltxt);
  ELEMENT(Node, imgHeroHpValue);
  ELEMENT(Label, lb_HPTxt);
  ELEMENT(Label, lb_Anger);
  ELEMENT(Node, imgHeroIcon);
  ELEMENT(Label, lb_HeroCorpsTxt);
  ELEMENT(Label, lb_HeroCorpsDesTxt);
  ELEMENT(Label, lb_HeroCorpsSpeTxt);
  ELEMENT(Label, lb_HeroSkillTxt);
  ELEMENT(Label, lb_HeroSkillDestxt);

 public:
  HeroTip(const BattleResList& fight, const BattleAttributeManager& heroes, BattleSeat at);
  std::optional<Rect> extent() const override;

 private:
  void tellOf(const HeroInfo& hero);
  void addPips(int maxAnger);
  void refresh();

  // A reference, so the fighter must outlive the tip.
  const BattleAttributeManager::Fighter& hero_;
  // The full width, taken before refresh() first narrows the bar. It must stay declared after that
  // element.
  const float wholeBar_ = imgHeroHpValue.width();
  std::vector<Node*> pips_;
};
