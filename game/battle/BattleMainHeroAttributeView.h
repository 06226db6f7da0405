/*
 * A list of one camp's heroes beside the labels for the chosen one's values. Construction already
 * chooses the first hero, and each later choice rewrites the labels. It holds on to heroes of the
 * fight it is given, so that fight has to outlive it.
 */
#pragma once

#include "game/battle/BattleVo.h"
#include "game/ui/View.h"

// The heroes of one army, and what each of them can do.
class BattleMainHeroAttributeView : public View {
  static constexpr auto UI_NAME = "Battle_UIAttribute";
  ELEMENT(Label, lb_NameTxt);
  ELEMENT(Label, lb_Lvtxt);
  ELEMENT(Node, con_heros);
  ELEMENT(Label, lb_WuLitxt);
  ELEMENT(Label, lb_TongLvtxt);
  ELEMENT(Label, lb_ZhiLitxt);
  ELEMENT(Label, lb_ZDLtxt);
  ELEMENT(Label, lb_HPtxt);
  ELEMENT(Label, lb_GongJitxt);
  ELEMENT(Label, lb_FangYutxt);
  ELEMENT(Label, lb_FaLitxt);
  ELEMENT(Label, lb_MingZhongtxt);
  ELEMENT(Label, lb_ShanBitxt);
  ELEMENT(Label, lb_BaoJitxt);
  ELEMENT(Label, lb_MianBaotxt);
  ELEMENT(Label, lb_DiDangtxt);
  ELEMENT(Label, lb_QiangGongtxt);
  ELEMENT(Label, lb_YingYongtxt);
  ELEMENT(Label, lb_RenXingtxt);

 public:
  BattleMainHeroAttributeView(const BattleResList& fight, int camp);

 private:
  void choose(Button& button, const BattleHeroVo& hero);
  void showInfo(const BattleHeroVo& hero);

  // The button disabled at the moment, to be enabled again when another is chosen.
  Ref<Button> chosen_;
};
